/*
 * Draws the form for the answer style and the user's own text, with a preview under it. Both
 * fields read one `formData` from `useInstructionsForm`, so the component holds no state of its
 * own. An edit goes through `change`, which stores it and plans a save, and `saveNow` brings that
 * save forward. The preview gets the same `formData`, so it follows edits that are not saved yet.
 */
import {
  INSTRUCTION_PRESETS,
  MAX_CUSTOM_INSTRUCTIONS_LENGTH,
  type InstructionPreset
} from "#shared/records/personalization/instructions.ts"
import {
  SivoButton,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  SivoSetting,
  SivoTextarea
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"
import { PersonalizationPreview } from "./preview/PersonalizationPreview.tsx"
import { useInstructionsForm } from "./useInstructionsForm.ts"

/** How the assistant answers, and what that looks like. */
export function PersonalizationSection() {
  const t = useTranslations("Personalization")
  // `hasFailed` belongs to the latest unsaved edit: the next `change` sets it back to false, which
  // hides the line with the retry button.
  const { formData, change, saveNow, hasFailed, tryAgain } = useInstructionsForm()
  return (
    <>
      <SivoSetting>
        <SettingRow
          searchId="personalization.style"
          title={t("style.title")}
          className="w-54 max-sm:w-40"
        >
          <SivoSelect
            value={formData.preset}
            onValueChange={(preset) => {
              // The select hands back a plain string, so the cast relies on the items being built
              // from `INSTRUCTION_PRESETS` alone.
              change({ preset: preset as InstructionPreset })
              // A pick is complete at once, unlike typing, so it need not wait for the delay. This
              // has to follow `change`, which hands over the value to save.
              saveNow()
            }}
          >
            <SivoSelectTrigger />
            <SivoSelectContent>
              {INSTRUCTION_PRESETS.map((preset) => (
                <SivoSelectItem key={preset} value={preset}>
                  {t(`style.${preset}`)}
                </SivoSelectItem>
              ))}
            </SivoSelectContent>
          </SivoSelect>
        </SettingRow>
        <SettingRow
          searchId="personalization.custom"
          title={t("custom.title")}
          description={t("custom.description")}
          classNameWrapper="flex-col items-stretch gap-2"
        >
          <SivoTextarea
            dir="auto"
            rows={3}
            maxLength={MAX_CUSTOM_INSTRUCTIONS_LENGTH}
            placeholder={t("custom.placeholder")}
            value={formData.custom}
            onChange={(event) => change({ custom: event.target.value })}
            onBlur={saveNow}
          />
          {hasFailed && (
            <p className="flex flex-wrap items-center gap-x-2 text-ui-sm text-muted">
              <span>{t("custom.unsaved")}</span>
              <SivoButton variant="ghost" onClick={tryAgain}>
                {t("custom.try_again")}
              </SivoButton>
            </p>
          )}
        </SettingRow>
      </SivoSetting>
      <PersonalizationPreview instructions={formData} />
    </>
  )
}
