/*
 * Offers the microphones and an automatic choice in a select. The caller says null for automatic
 * while the select works with strings, so the choice is encoded on the way in and decoded on the
 * way out.
 */
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../base/design-system/index.ts"

/**
 * Cannot clash with a microphone: one with the id "automatic" gets the value "id:automatic", and
 * slicing off the prefix gives its id back.
 */
const AUTOMATIC = "automatic"
/** A microphone may have any id. */
const PREFIX = "id:"

export interface MicrophoneSelectProps {
  readonly microphones: readonly { readonly id: string; readonly label: string }[]
  /** Null: the automatic choice. */
  readonly chosen: string | null
  readonly automaticLabel: string
  /** Of the chosen one while it is not connected. */
  readonly missingLabel: string
  readonly onChoose: (id: string | null) => void
}

export function MicrophoneSelect({
  microphones,
  chosen,
  automaticLabel,
  missingLabel,
  onChoose
}: MicrophoneSelectProps) {
  // A chosen microphone that is not in the list gets an item of its own, so the select's value
  // still has a match.
  const isMissing = chosen !== null && !microphones.some(({ id }) => id === chosen)
  return (
    <SivoSelect
      value={chosen === null ? AUTOMATIC : PREFIX + chosen}
      onValueChange={(value) => onChoose(value === AUTOMATIC ? null : value.slice(PREFIX.length))}
    >
      <SivoSelectTrigger />
      <SivoSelectContent>
        <SivoSelectItem value={AUTOMATIC}>{automaticLabel}</SivoSelectItem>
        {microphones.map(({ id, label }) => (
          <SivoSelectItem key={id} value={PREFIX + id}>
            {label}
          </SivoSelectItem>
        ))}
        {isMissing && <SivoSelectItem value={PREFIX + chosen}>{missingLabel}</SivoSelectItem>}
      </SivoSelectContent>
    </SivoSelect>
  )
}
