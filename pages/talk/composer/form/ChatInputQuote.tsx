/*
 * Shows the form's quote above the message, cut to three visible lines, with a button that takes
 * it out again. The text is read from and written to the form field "quote", so nothing is kept
 * here, and the whole block goes as soon as that field is emptied.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { IconQuote, IconXmark, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { useChatComposer } from "./ChatInputContext.ts"
import { useChatInputFormController } from "./useChatInputFormController.ts"

/** The text that the message answers. */
export function ChatInputQuote() {
  const t = useTranslations("Chat.chat_input")
  const composer = useChatComposer()
  const { field } = useChatInputFormController({ name: "quote" })
  const quote = field.value
  // An empty string counts as no quote, just as null does.
  if (!quote) return null
  const clear = () => {
    // The length is that of the whole quote, including what the three-line clamp hides.
    track(TrackingEventName.ASK_WENDLE_REMOVED, {
      ...composer.quoteOrigin,
      selection_length: quote.length
    })
    field.onChange(null)
  }
  return (
    <div className="flex items-start gap-1.5 ps-2 pe-1 pb-1.5 text-ui-sm text-muted">
      <IconQuote size={16} aria-hidden className="mt-1 shrink-0" />
      <blockquote
        dir="auto"
        aria-label={t("quote")}
        className="line-clamp-3 min-w-0 flex-1 pt-0.75 wrap-anywhere"
      >
        {quote}
      </blockquote>
      <SivoButton
        variant="ghost"
        size="xs"
        mode="icon-only"
        icon={IconXmark}
        aria-label={t("remove_quote")}
        onClick={clear}
      />
    </div>
  )
}
