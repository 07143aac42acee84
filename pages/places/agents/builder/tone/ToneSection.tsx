/*
 * Lets the user choose how the agent sounds: by default, by one of the presets or in words of
 * their own. The tone is one object that the caller owns, and its `type` decides which control
 * stands below the buttons. Each change sends a whole new tone made from the current one, so what
 * belongs to the other types stays in it.
 */
import {
  AGENT_TONE_PRESETS,
  MAX_AGENT_TONE_LENGTH,
  type AgentTone
} from "#shared/records/agents/AgentContent.ts"
import {
  SivoField,
  SivoRadioGroup,
  SivoRadioGroupItem,
  SivoTextarea,
  SivoToggleGroup,
  SivoToggleGroupItem
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { BuilderSection } from "../BuilderSection.tsx"

export interface ToneSectionProps {
  readonly tone: AgentTone
  /**
   * The custom text becomes read-only instead of disabled, so it can still be selected and copied.
   */
  readonly isDisabled: boolean
  readonly onChange: (tone: AgentTone) => void
}

/**
 * The buttons stand in this order. Each type needs a text under `type.` in the translations.
 */
const types = ["default", "preset", "custom"] as const
/**
 * Serves both as the preset that `choose` stores and as the one shown when none is set, so the two
 * agree.
 */
const [firstPreset] = AGENT_TONE_PRESETS

/** How the agent sounds. What a type asks for stands below it. */
export function ToneSection({ tone, isDisabled, onChange }: ToneSectionProps) {
  const t = useTranslations("agent_page.tone")
  // From { type: "default", custom: "Dry" } a change to "preset" keeps "Dry" and adds the first
  // preset. A change to "custom" then shows "Dry" again, with the preset still kept. For types
  // other than "preset" the last spread adds nothing.
  const choose = (type: AgentTone["type"]): void =>
    onChange({
      ...tone,
      type,
      // One of them holds from the start.
      ...(type === "preset" && { preset: tone.preset ?? firstPreset })
    })
  return (
    <BuilderSection title={t("title")}>
      <SivoToggleGroup
        aria-label={t("title")}
        value={tone.type}
        isDisabled={isDisabled}
        onValueChange={(type) => choose(type as AgentTone["type"])}
        className="w-fit max-w-full"
      >
        {types.map((type) => (
          <SivoToggleGroupItem key={type} value={type}>
            {t(`type.${type}`)}
          </SivoToggleGroupItem>
        ))}
      </SivoToggleGroup>
      {tone.type === "preset" && (
        <SivoRadioGroup
          aria-label={t("preset")}
          value={tone.preset ?? firstPreset}
          isDisabled={isDisabled}
          onValueChange={(preset) =>
            onChange({ ...tone, preset: preset as (typeof AGENT_TONE_PRESETS)[number] })
          }
          className="mt-3"
        >
          {AGENT_TONE_PRESETS.map((preset) => (
            <SivoRadioGroupItem key={preset} value={preset}>
              {t(`presets.${preset}`)}
            </SivoRadioGroupItem>
          ))}
        </SivoRadioGroup>
      )}
      {tone.type === "custom" && (
        <SivoField label={t("custom")} isLabelHidden keepsMessageLine={false} className="mt-3">
          <SivoTextarea
            dir="auto"
            rows={3}
            readOnly={isDisabled}
            maxLength={MAX_AGENT_TONE_LENGTH}
            placeholder={t("custom_placeholder")}
            value={tone.custom ?? ""}
            onChange={({ target }) => onChange({ ...tone, custom: target.value })}
          />
        </SivoField>
      )}
    </BuilderSection>
  )
}
