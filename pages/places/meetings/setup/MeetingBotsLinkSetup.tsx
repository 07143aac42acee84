/*
 * A form with a single field that takes the link of a meeting, typed or pasted, and asks the
 * service to send a bot there. The schema checks the link before `send` runs. After a success the
 * form is emptied, the meeting lists are invalidated and the parent is told. After a failure there
 * is only a toast.
 */
import { z } from "zod"
import { isMeetingLink } from "#shared/records/meetings/meetingProviders.ts"
import {
  IconClipboard,
  SivoButton,
  SivoForm,
  SivoFormField,
  SivoInput,
  SivoInputContainer,
  SivoInputTailButton,
  toast,
  useSivoForm
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { apiWithoutReact } from "../../../service/query/index.ts"
import { useInvalidateMeetingLists } from "../list/useInvalidateMeetingLists.ts"

interface MeetingBotsLinkSetupProps {
  /**
   * Called after a success only. Without it the emptied form simply stays where it is.
   */
  readonly onSent?: () => void
}

/** Sends a bot into the call that a link leads to. */
export function MeetingBotsLinkSetup({ onSent }: MeetingBotsLinkSetupProps) {
  const t = useTranslations("Meetings.setup.meeting_bots.with_link")
  const invalidateLists = useInvalidateMeetingLists()
  // Trimmed before it is checked, so a space after the link does no harm and `send` gets the link
  // without it. The schema is built in here because its message is translated.
  const schema = z.object({ meetingLink: z.string().trim().refine(isMeetingLink, t("invalid")) })
  const form = useSivoForm({ schema, defaultValues: { meetingLink: "" } })
  const paste = async (): Promise<void> => {
    // Reading the clipboard rejects when the browser or the user doesn't allow it. The field then
    // keeps what it had.
    try {
      const text = await navigator.clipboard.readText()
      // Setting a value from code neither marks the field as changed nor checks it unless asked
      // to. With these options a wrong link is reported right after pasting.
      form.setValue("meetingLink", text.trim(), { shouldDirty: true, shouldValidate: true })
    } catch (cause) {
      logFailure("The clipboard couldn't be read for a meeting's link", { cause })
      toast.error(t("paste_error"))
    }
  }
  const send = async ({ meetingLink }: z.infer<typeof schema>): Promise<void> => {
    try {
      await apiWithoutReact.meetingNotes.sendMeetingBot.mutate({ meetingLink })
    } catch {
      // Returning before the reset keeps the link in the field for another try.
      toast.error(t("not_sent"))
      return
    }
    form.reset()
    invalidateLists()
    toast.success(t("sent"))
    // Comes last, since the parent may take the form away in answer, as `SendMeetingBot` does by
    // closing its dialog.
    onSent?.()
  }
  return (
    <SivoForm form={form} onSubmit={send} className="w-100 max-w-full text-start">
      <SivoFormField form={form} name="meetingLink" label={t("label")}>
        <SivoInputContainer>
          <SivoInput
            {...form.register("meetingLink")}
            type="url"
            dir="ltr"
            placeholder="https://"
          />
          <SivoInputTailButton icon={IconClipboard} onClick={() => void paste()}>
            {t("paste")}
          </SivoInputTailButton>
        </SivoInputContainer>
      </SivoFormField>
      <SivoButton type="submit" isLoading={form.formState.isSubmitting}>
        {t("send")}
      </SivoButton>
    </SivoForm>
  )
}
