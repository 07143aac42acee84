/*
 * Shows the form's answer mode on a button and offers the others in a dropdown. The settings work
 * on two levels: a hidden mode is not listed, and one that may not be written is listed but
 * disabled, as all are when signed out. A choice goes through chooseMode, which checks it, tracks
 * it, writes it to the form and then tells the caller.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import {
  SivoButton,
  SivoButtonTailIcon,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuRadioItem,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { useChatComposer, useChatInputSurroundings } from "../form/ChatInputContext.ts"
import { useChatInputFormController } from "../form/useChatInputFormController.ts"
import type { AnswerMode } from "../input-data/ChatInputData.ts"
import { isSettingHidden, isSettingWrite } from "../settings/ChatInputSettings.ts"
import { answerModeIcons, answerModes } from "./answerModes.ts"

export interface ChatInputModeDropdownProps {
  /**
   * Called after a real change only, once the new mode has been handed to the form.
   */
  readonly onModeChange?: (mode: AnswerMode) => void
}

/** How long the assistant may take for its answers. */
export function ChatInputModeDropdown({ onModeChange }: ChatInputModeDropdownProps) {
  const t = useTranslations("Chat.chat_input.mode_dropdown")
  const composer = useChatComposer()
  const { field } = useChatInputFormController({ name: "mode" })
  const { settings, isSignedOut } = useChatInputSurroundings()
  const offered = answerModes.filter((mode) => !isSettingHidden(settings.mode[mode]))
  // Stands behind the hooks, because React needs the same hooks to run in each render.
  if (offered.length === 0) return null

  const chooseMode = (chosen: string): void => {
    // The radio group reports a plain string. Finding it among the offered modes gives it its type
    // back and drops a value that is not on offer.
    const mode = offered.find((one) => one === chosen)
    if (!mode || mode === field.value || !isSettingWrite(settings.mode[mode])) return
    trackModeChange(field.value, mode)
    field.onChange(mode)
    onModeChange?.(mode)
  }
  // Names the mode that the form holds, even if the settings hide that mode from the list.
  const title = t(`${field.value}.title`)
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost" aria-label={t("name", { mode: title })}>
          {title}
          <SivoButtonTailIcon icon={SivoDropdownMenuTriggerChevronIcon} />
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end" onCloseAutoFocus={composer.takeFocusBack}>
        <SivoDropdownMenuRadioGroup value={field.value} onValueChange={chooseMode}>
          {offered.map((mode) => {
            const Icon = answerModeIcons[mode]
            return (
              <SivoDropdownMenuRadioItem
                key={mode}
                value={mode}
                disabled={isSignedOut || !isSettingWrite(settings.mode[mode])}
                description={t(`${mode}.description`)}
              >
                <span className="flex items-center gap-1.5">
                  <Icon aria-hidden size={16} className="text-muted" />
                  {t(`${mode}.title`)}
                </span>
              </SivoDropdownMenuRadioItem>
            )
          })}
        </SivoDropdownMenuRadioGroup>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}

/** The plain mode is what is there without a feature. */
function trackModeChange(before: AnswerMode, after: AnswerMode): void {
  // Each side is looked at by itself. Leaving "fast" tracks a selection only, returning to it a
  // deselection only, and a change between two other modes tracks both, the deselection first.
  if (before !== "fast") {
    track(TrackingEventName.MESSAGE_INPUT_FEATURES_DESELECTION, { feature: before })
  }
  if (after !== "fast") {
    track(TrackingEventName.MESSAGE_INPUT_FEATURES_SELECTION, { feature: after })
  }
}
