import { Schema } from "effect"
import { MODIFIER_NAMES, type SivoModifier } from "./modifiers.ts"

export interface SivoChord {
  readonly type: "chord"
  /**
   * What the key types ("m", "/") or is called ("enter", "space"), or the code of its place
   * ("numpadadd"), always in lower case. Empty when two or more modifiers are held alone.
   */
  readonly key: string
  readonly modifiers: readonly SivoModifier[]
}

/** One modifier held alone. Only the main process can watch for it. */
export interface SivoHeldModifier {
  readonly type: "modifier"
  readonly key: SivoModifier
}

export type SivoKeyCombo = SivoChord | SivoHeldModifier

const Modifier = Schema.Literals(MODIFIER_NAMES)

const isWholeChord = Schema.makeFilter<SivoChord>(
  ({ key, modifiers }) => key !== "" || modifiers.length > 1
)

/** A key combination in the records that main process and pages exchange. */
export const ShortcutBindingSchema = Schema.Union([
  Schema.Struct({
    type: Schema.Literal("chord"),
    key: Schema.String.check(Schema.isPattern(/^(?:[^\s\p{Lu}]|[a-z][a-z\d]+)?$/u)),
    modifiers: Schema.Array(Modifier)
  }).check(isWholeChord),
  Schema.Struct({ type: Schema.Literal("modifier"), key: Modifier })
])

export function chord(key: string, ...modifiers: SivoModifier[]): SivoChord {
  return { type: "chord", key, modifiers }
}
