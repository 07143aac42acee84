/*
 * Shows the settings for meeting prompts and recording from live subscriptions, and sends each
 * change as an RPC command. Nothing is kept locally: a switch is drawn from its subscribed value
 * and moves when the main process reports a new one. The values are used without any loading
 * branch, and the tests mount the section inside Suspense.
 */
import type { RecordingRpcs } from "#shared/desktop/recording/rpc.ts"
import { SivoSetting, SivoSwitch, toast } from "../../../base/design-system/index.ts"
import { valueOrThrow } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime, useSuspenseSubscription } from "../../../base/rpc/index.ts"
import { MicrophoneSelect } from "../rows/MicrophoneSelect.tsx"
import { SettingRow } from "../rows/SettingRow.tsx"
import { MutedAppList } from "./MutedAppList.tsx"

/** When the app offers to record a meeting, and what it hears then. The tray has the switches too. */
export function MeetingsSection() {
  const t = useTranslations("settings.meetings")
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  const autoDetect = useSuspenseSubscription(runtime, "meetingPrompts.autoDetect")
  const preMeetingPrompt = useSuspenseSubscription(runtime, "meetingPrompts.preMeetingPrompt")
  const isNub = useSuspenseSubscription(runtime, "recording.isNub")
  // Names may repeat, and below each name serves as both id and label, so the Set leaves one
  // option for each: ["Headset", "Headset"] gives a single entry. When chosen is null, the missing
  // label is made with an empty name.
  const { names, chosen } = useSuspenseSubscription(runtime, "recording.microphone")
  const mutedApps = useSuspenseSubscription(runtime, "meetingPrompts.mutedApps")
  // The one way out for every control here. valueOrThrow makes a refused command reject, and the
  // catch turns that into a toast. There is nothing to roll back, since the shown value was not
  // touched.
  const change = (asked: Parameters<typeof valueOrThrow>[0]) =>
    void valueOrThrow(asked).catch(() => toast.error(t("notChanged")))
  // The searchId values are the ids that useMeetingsSection gives its search items, "meetings."
  // and the item's name, so a rename has to happen in both places.
  return (
    <SivoSetting>
      <SettingRow
        searchId="meetings.autoDetect"
        title={t("autoDetect.title")}
        description={t("autoDetect.description")}
      >
        <SivoSwitch
          checked={autoDetect}
          onCheckedChange={(enabled) =>
            change(runtime.command("meetingPrompts.setAutoDetect", { enabled }))
          }
        />
      </SettingRow>
      <SettingRow
        searchId="meetings.preMeetingPrompt"
        title={t("preMeetingPrompt.title")}
        description={t("preMeetingPrompt.description")}
      >
        <SivoSwitch
          checked={preMeetingPrompt}
          onCheckedChange={(enabled) =>
            change(runtime.command("meetingPrompts.setPreMeetingPrompt", { enabled }))
          }
        />
      </SettingRow>
      <SettingRow searchId="meetings.nub" title={t("nub.title")} description={t("nub.description")}>
        <SivoSwitch
          checked={isNub}
          onCheckedChange={(enabled) => change(runtime.command("recording.setNub", { enabled }))}
        />
      </SettingRow>
      <SettingRow
        searchId="meetings.microphone"
        title={t("microphone.title")}
        description={t("microphone.description")}
        className="w-54 max-sm:w-40"
      >
        <MicrophoneSelect
          microphones={[...new Set(names)].map((name) => ({ id: name, label: name }))}
          chosen={chosen}
          automaticLabel={t("microphone.automatic")}
          missingLabel={t("microphone.missing", { name: chosen ?? "" })}
          onChoose={(name) => change(runtime.command("recording.chooseMicrophone", { name }))}
        />
      </SettingRow>
      <MutedAppList
        apps={mutedApps}
        onUnmute={(key) => change(runtime.command("meetingPrompts.unmuteApp", { key }))}
      />
    </SivoSetting>
  )
}
