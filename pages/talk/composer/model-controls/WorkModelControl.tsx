/*
 * Offers the model configurations of a work chat in a dropdown and keeps the choice in the form
 * field "modelConfig". Each render looks up the configuration that matches the form's value and
 * falls back to the first one. The rows are known to the radio group by their index in configs,
 * written as a string, and chooseConfig turns that back into a configuration. Opening and choosing
 * are tracked on the way.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { WorkModelConfig } from "#shared/service/chatWork.ts"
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
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { useChatComposer } from "../form/ChatInputContext.ts"
import { useChatInputFormController } from "../form/useChatInputFormController.ts"
import { ModelPickerHeading } from "./modelPickerPieces.tsx"
import { WorkModelLevelLabel } from "./WorkModelLevelLabel.tsx"
import {
  findEquivalentOskaWorkModelConfig,
  formatOskaWorkModelDescription,
  getLocalizedString,
  getOskaWorkModelSelectedTrackingProperties,
  getOskaWorkModelSelectionTrackingProperties,
  isSameOskaWorkModelSelection
} from "./workModels.ts"

export interface WorkModelControlProps {
  /** The first one answers when nothing is chosen. */
  readonly configs: readonly WorkModelConfig[]
  /**
   * Switches off the events for both opening and choosing. The form and onConfigChange work the
   * same either way.
   */
  readonly isTracked?: boolean
  /**
   * Gets the whole configuration, while the form stores only its alias and effort.
   */
  readonly onConfigChange?: (config: WorkModelConfig) => void
}

/** Which model answers in a work chat, and how much it thinks. */
export function WorkModelControl({
  configs,
  isTracked = true,
  onConfigChange
}: WorkModelControlProps) {
  const t = useTranslations("Chat.chat_input.model_selector")
  const locale = useLocale()
  const composer = useChatComposer()
  const { field } = useChatInputFormController({ name: "modelConfig" })
  // The form's value has no display name or label, so the full configuration is searched for in
  // configs. Where none matches, the first one is shown, but the form's value is not touched by
  // that.
  const chosen = field.value && findEquivalentOskaWorkModelConfig(configs, field.value)
  const current = chosen ?? configs[0]
  if (!current) return null

  const chooseConfig = (index: string): void => {
    // "1" gives the second configuration. A string that is no number or lies beyond the list gives
    // undefined, and the choice is dropped.
    const config = configs[Number(index)]
    if (!config) return
    // Picking what already answers is not tracked, but it is still written to the form below. That
    // turns a first configuration that was merely the fallback into an explicit choice.
    if (isTracked && !isSameOskaWorkModelSelection(config, current)) {
      track(
        TrackingEventName.OSKA_WORK_MODEL_SELECTION_SELECTED,
        getOskaWorkModelSelectedTrackingProperties(configs, config, current)
      )
    }
    const { model_alias, reasoning_effort } = config
    // Without an effort the key is left out, rather than stored with the value undefined.
    field.onChange({ model_alias, ...(reasoning_effort !== undefined && { reasoning_effort }) })
    onConfigChange?.(config)
  }
  const trackOpening = (isOpen: boolean): void => {
    // The menu reports closing here too, with false, and that is not tracked.
    if (!isOpen || !isTracked) return
    const properties = getOskaWorkModelSelectionTrackingProperties(configs, current)
    // Picked one by one, so that just these four go out with the opening event.
    const { product_surface, option_label, is_default_option, options_count } = properties
    track(TrackingEventName.OSKA_WORK_MODEL_SELECTION_OPENED, {
      product_surface,
      option_label,
      is_default_option,
      options_count
    })
  }
  // In a narrow row the name is hidden, and the effort, if the configuration has one, is what
  // remains to be seen of the choice.
  const name = current.model_display_name
  return (
    <SivoDropdownMenu onOpenChange={trackOpening}>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost" className="min-w-0 shrink">
          <span className="sr-only">{t("heading")}: </span>
          <span className="truncate @max-xs/chat-input-row:hidden">{name}</span>
          {current.reasoning_effort !== undefined && (
            <span className="truncate text-subtle">
              <WorkModelLevelLabel config={current} />
            </span>
          )}
          <SivoButtonTailIcon icon={SivoDropdownMenuTriggerChevronIcon} />
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end" onCloseAutoFocus={composer.takeFocusBack}>
        <ModelPickerHeading>{t("heading")}</ModelPickerHeading>
        <SivoDropdownMenuRadioGroup
          value={String(configs.indexOf(current))}
          onValueChange={chooseConfig}
        >
          {configs.map((config, index) => (
            <SivoDropdownMenuRadioItem
              key={`${config.model_alias} ${config.reasoning_effort}`}
              value={String(index)}
              description={formatOskaWorkModelDescription(config, locale)}
            >
              {getLocalizedString(locale, config.model_selector_label) ?? (
                <WorkModelLevelLabel config={config} />
              )}
            </SivoDropdownMenuRadioItem>
          ))}
        </SivoDropdownMenuRadioGroup>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
