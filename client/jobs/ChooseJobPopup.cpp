/*
 * Lets the player pick one of five crafts and sends the choice to the server. `SetNewUI` gives the
 * buttons their actions, `InitUI` writes the texts and clears the choice. Each change of the
 * choice goes through `mark`, so that the index, the frames and the confirm button agree.
 */
#include "client/jobs/ChooseJobPopup.h"

#include "client/net/GlobalService.h"
#include "client/texts/captions.h"
#include "client/texts/jobs.h"
#include "client/ui/Showcase.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

static const Window<ChooseJobPopup> window(
    "/Popups/ChooseJobPopup",
    {part("Bg/Title", &ChooseJobPopup::title), part("Bg/ForEver", &ChooseJobPopup::forEver),
     part("Bg/BtnJobCooking", &ChooseJobPopup::btnJobCooking),
     part("Bg/BtnJobCloth", &ChooseJobPopup::btnJobCloth), part("Bg/BtnJobPant", &ChooseJobPopup::btnJobPant),
     part("Bg/BtnJobBoot", &ChooseJobPopup::btnJobBoot), part("Bg/BtnJobSkirt", &ChooseJobPopup::btnJobSkirt),
     part("Bot/BtnChooseJob", &ChooseJobPopup::btnChooseJob)});

void ChooseJobPopup::SetNewUI() {
  if (!build(window)) return;
  for (int i = 0; i < int(btnJobs_.size()); ++i)
    btnJobs_[size_t(i)]->SetActionOnClick([this, i] { mark(i); });
  btnChooseJob.SetActionOnClick([this] {
    close();
    // The place in `btnJobs_` is what is sent, so boots go out as 3. A choice is certain here, as
    // `mark` lets the button work from 0 up.
    GlobalService::gI().sendJob(1, indexJobChoose_);
  });
}

void ChooseJobPopup::InitUI() {
  title->setText(engine::toUpper(MyTT::ChooseJob));
  forEver->setText(MyTT::chosenForEver);
  for (size_t i = 0; i < btnJobs_.size(); ++i)
    btnJobs_[i]->button->object().find("Name")->need<engine::Label>().setText(MyTT::crafts[i]);
  btnChooseJob.SetText(MyTT::selectt);
  // Drops a choice left from the last time and turns the confirm button off.
  mark(-1);
}

void ChooseJobPopup::mark(int index) {
  indexJobChoose_ = index;
  btnChooseJob.Interactable(index >= 0);
  for (int i = 0; i < int(btnJobs_.size()); ++i)
    btnJobs_[size_t(i)]->button->object().need<engine::Picture>().setStyle(i == index ? "cell.selected"
                                                                                      : "cell");
}

static const Showcase showcase("ChooseJobPopup", [] { ChooseJobPopup::gI().show(); });
