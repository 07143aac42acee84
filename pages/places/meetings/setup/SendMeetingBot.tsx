/*
 * A button that opens the form for a meeting's link in a dialog. The button, the dialog and the
 * form's `onSent` all work on the one `isOpen` state.
 */
import { useState } from "react"
import {
  IconPhoneVolume,
  SivoButton,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogHeader,
  SivoDialogTitle
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { MeetingBotsLinkSetup } from "./MeetingBotsLinkSetup.tsx"

/** Where a bot records, it is sent from here. */
export function SendMeetingBot() {
  const t = useTranslations("Meetings.setup.meeting_bots")
  const [isOpen, setOpen] = useState(false)
  // `onSent` closes the dialog only once the service has accepted the link. After a failure it
  // stays open with the link still in the form.
  return (
    <>
      <SivoButton icon={IconPhoneVolume} onClick={() => setOpen(true)}>
        {t("send")}
      </SivoButton>
      <SivoDialog open={isOpen} onOpenChange={setOpen}>
        <SivoDialogContent>
          <SivoDialogHeader>
            <SivoDialogTitle>{t("title")}</SivoDialogTitle>
            <SivoDialogDescription>{t("description")}</SivoDialogDescription>
          </SivoDialogHeader>
          <MeetingBotsLinkSetup onSent={() => setOpen(false)} />
        </SivoDialogContent>
      </SivoDialog>
    </>
  )
}
