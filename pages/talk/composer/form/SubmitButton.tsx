/*
 * Holds the two buttons of the composer, one to send and one to stop an answer. The first works
 * out from the watched form whether sending is possible, and the Enter key relies on its disabled
 * state instead of checking again. The second depends on its props alone.
 */
import type { Ref } from "react"
import { useFormState, useWatch } from "react-hook-form"
import { IconArrowUp, IconMediaStop, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import { useChatComposer, useHasMessage, useIsListening } from "./ChatInputContext.ts"
import { collectFieldErrorsDeep } from "./collectFieldErrorsDeep.ts"
import { useIsUploading } from "./SendWaits.tsx"

export interface SubmitButtonProps {
  readonly ref: Ref<HTMLButtonElement>
}

/** Everything that sends presses this button: while it is off, nothing is sent. */
export function SubmitButton({ ref }: SubmitButtonProps) {
  const t = useTranslations("Chat.chat_input")
  const hasMessage = useHasMessage()
  // Passed to the content check below, so the button is usable during dictation before any text
  // has arrived.
  const isListening = useIsListening(useChatComposer())
  const { errors } = useFormState<ChatInputRecord>()
  const [files, workflow, reviewComments, annotations] = useWatch<
    ChatInputRecord,
    ["files", "workflow", "reviewComments", "annotations"]
  >({ name: ["files", "workflow", "reviewComments", "annotations"] })
  const isUploading = useIsUploading()
  // Apart from listening, these are the conditions of hasContent in the schema, so a change to one
  // belongs in the other. A quote alone is not content.
  const hasContent =
    hasMessage ||
    // The words are on their way.
    isListening ||
    files.length > 0 ||
    workflow !== null ||
    reviewComments.length > 0 ||
    annotations.length > 0
  // One unfinished upload is enough to hold back a message that already has text. Of the form's
  // errors, only those shown to the user count: "content_limit_exceeded" disables the button,
  // "empty_message" does not.
  return (
    <SivoButton
      ref={ref}
      type="submit"
      mode="icon-only"
      icon={IconArrowUp}
      aria-label={isUploading ? t("send_waits_for_files") : t("send")}
      isDisabled={!hasContent || isUploading || collectFieldErrorsDeep(errors).length > 0}
      className="ms-1 w-8"
    />
  )
}

export interface StopButtonProps {
  readonly isStopping: boolean
  readonly onStopGenerating: () => void
}

export function StopButton({ isStopping, onStopGenerating }: StopButtonProps) {
  const t = useTranslations("Chat.chat_input")
  return (
    <SivoButton
      variant="secondary"
      mode="icon-only"
      icon={IconMediaStop}
      aria-label={t("stop")}
      isLoading={isStopping}
      onClick={onStopGenerating}
      className="ms-1 w-8"
    />
  )
}
