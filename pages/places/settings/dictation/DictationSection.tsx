/*
 * Draws the dictation page of the settings: rows for the switches, the keys and the microphone,
 * then the vocabulary. The rows show what the main process sends through a subscription and write
 * back with commands. No copy is kept here, so the values shown change only when the subscription
 * gives new ones. The vocabulary comes from the service instead, so it stays where the rows are
 * missing. Showing the page also marks its settings as seen.
 */
import { useEffect } from "react"
import type { DictationSettingsRpcs } from "#shared/desktop/dictation/rpc.ts"
import { globalCommands } from "#shared/desktop/keybindings/index.ts"
import { SivoButton, SivoSetting, SivoSwitch, toast } from "../../../base/design-system/index.ts"
import { valueOrThrow } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSivoKeybindingLabel } from "../../../base/keybindings/index.ts"
import { useRpcRuntime, useSuspenseSubscription } from "../../../base/rpc/index.ts"
import { openSettings } from "../dialog/settingsPlace.ts"
import { MicrophoneSelect } from "../rows/MicrophoneSelect.tsx"
import { SettingRow } from "../rows/SettingRow.tsx"
import { SettingsSearchTarget } from "../rows/SettingsSearchTarget.tsx"
import { ProfileSidebarMenu } from "../SettingsSection.ts"
import { useMarkDictationSettingsSeen } from "./dictationSettingsSeen.ts"
import { DictationVocabularyEditor } from "./DictationVocabularyEditor.tsx"

/** How people speak instead of typing. Both menus have the switches too. */
export function DictationSection() {
  const t = useTranslations("settings.dictation.vocabulary")
  const markSeen = useMarkDictationSettingsSeen()
  // `markSeen` stays the same function while the runtime does, so this runs when the section
  // appears and not at each render. It returns nothing, which React takes as an effect without
  // cleanup.
  useEffect(markSeen, [markSeen])
  return (
    <>
      <DictationRows />
      <SettingsSearchTarget searchId="dictation.vocabulary">
        <div className="py-3.25 text-ui-sm">
          <h3 className="font-medium">{t("title")}</h3>
          <p className="pb-2 text-muted">{t("description")}</p>
          <DictationVocabularyEditor />
        </div>
      </SettingsSearchTarget>
    </>
  )
}

/** Nothing where this computer can't dictate. */
function DictationRows() {
  const t = useTranslations("settings.dictation")
  const runtime = useRpcRuntime<typeof DictationSettingsRpcs>()
  const settings = useSuspenseSubscription(runtime, "dictationSettings.current")
  // If there is no label, the button below shows the text for no keys, and its accessible name
  // says the same.
  const keys = useSivoKeybindingLabel(globalCommands.whisper).primary
  // Stands after all hooks, so that they run in the same order when the settings turn from null
  // into a value or back.
  if (!settings) return null
  const { isOn, alwaysShowButton, microphones, microphoneId } = settings
  // Sends only the fields that change, such as `{ isOn: false }`, so two quick changes to
  // different fields don't carry old values of each other. A failure ends in a toast. Nothing has
  // to be rolled back, because the rows still show the last value of the subscription.
  const change = (wanted: Partial<typeof settings>) =>
    void valueOrThrow(runtime.command("dictationSettings.change", wanted)).catch(() =>
      toast.error(t("notChanged"))
    )
  return (
    <SivoSetting>
      <SettingRow
        searchId="dictation.isOn"
        title={t("isOn.title")}
        description={t("isOn.description")}
      >
        <SivoSwitch checked={isOn} onCheckedChange={(wanted) => change({ isOn: wanted })} />
      </SettingRow>
      <SettingRow
        searchId="dictation.keys"
        title={t("keys.title")}
        description={t("keys.description")}
      >
        <SivoButton
          variant="secondary"
          aria-label={keys ? t("keys.change", { keys }) : t("keys.none")}
          onClick={() =>
            openSettings({ menu: ProfileSidebarMenu.Application, section: "shortcuts" })
          }
        >
          {keys ?? t("keys.none")}
        </SivoButton>
      </SettingRow>
      <SettingRow
        searchId="dictation.alwaysShowButton"
        title={t("alwaysShowButton.title")}
        description={t("alwaysShowButton.description")}
      >
        <SivoSwitch
          checked={alwaysShowButton}
          disabled={!isOn}
          onCheckedChange={(wanted) => change({ alwaysShowButton: wanted })}
        />
      </SettingRow>
      <SettingRow
        searchId="dictation.microphone"
        title={t("microphone.title")}
        description={t("microphone.description")}
        className="w-54 max-sm:w-40"
      >
        <MicrophoneSelect
          microphones={microphones.map(({ deviceId, label }) => ({ id: deviceId, label }))}
          chosen={microphoneId}
          automaticLabel={t("microphone.automatic")}
          missingLabel={t("microphone.missing")}
          onChoose={(id) => change({ microphoneId: id })}
        />
      </SettingRow>
    </SivoSetting>
  )
}
