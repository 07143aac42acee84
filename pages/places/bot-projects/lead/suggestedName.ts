import { projectNameOf } from "../../../bots/projects/index.ts"

/** How far the name of a project is. */
export type SuggestedName =
  | { readonly kind: "idle" | "waiting" }
  | { readonly kind: "naming"; readonly previous: string | null }
  | { readonly kind: "named"; readonly name: string | null }

export interface ShownName {
  readonly name: string | null
  readonly isNaming: boolean
}

/** `text` is the sentence, as a room takes it. */
export function shownNameOf(suggested: SuggestedName, text: string): ShownName {
  switch (suggested.kind) {
    case "naming":
      return { name: suggested.previous, isNaming: true }
    case "named":
      return {
        name: suggested.name ?? (text === "" ? null : projectNameOf(text)),
        isNaming: false
      }
    default:
      return { name: null, isNaming: false }
  }
}
