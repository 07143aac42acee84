/*
 * Translates between a microphone name that may be null and the plain strings that a select works
 * with. Null has a value of its own and real names get a prefix, so a microphone called
 * "automatic" becomes "named:automatic" and is not mistaken for it. The prefix is cut off again
 * before onChoose hears the name.
 */
import type { Microphone } from "#shared/desktop/recording/rpc.ts"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

const AUTOMATIC = "automatic"
/** A microphone may have any name. */
const PREFIX = "named:"

interface MicrophoneSelectProps {
  readonly microphone: Microphone
  /** Null: that of the program in which the meeting is held. */
  readonly onChoose: (name: string | null) => void
}

export function MicrophoneSelect({
  microphone: { names, chosen },
  onChoose
}: MicrophoneSelectProps) {
  const t = useTranslations("settings.meetings.microphone")
  // A chosen microphone that is away still needs an item, or the select's value would match none.
  // With names ["Headset"] and chosen "Webcam" this is true.
  const isMissing = chosen !== null && !names.includes(chosen)
  return (
    <SivoSelect
      value={chosen === null ? AUTOMATIC : PREFIX + chosen}
      onValueChange={(value) => onChoose(value === AUTOMATIC ? null : value.slice(PREFIX.length))}
    >
      <SivoSelectTrigger />
      <SivoSelectContent>
        <SivoSelectItem value={AUTOMATIC}>{t("automatic")}</SivoSelectItem>
        {[...new Set(names)].map((name) => (
          <SivoSelectItem key={name} value={PREFIX + name}>
            {name}
          </SivoSelectItem>
        ))}
        {isMissing && (
          <SivoSelectItem value={PREFIX + chosen}>{t("missing", { name: chosen })}</SivoSelectItem>
        )}
      </SivoSelectContent>
    </SivoSelect>
  )
}
