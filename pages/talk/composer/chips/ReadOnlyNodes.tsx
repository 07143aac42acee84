import type { Node } from "prosemirror-model"
import { INLINE_ATOM_TRAILING_SPACE, slashAttrsOf } from "../content/composerSchema.ts"
import { chipClasses } from "./chipClasses.ts"
import { SlashNodeDisplay } from "./SlashNodeDisplay.tsx"

/** A chip in a message. */
export function ReadOnlySlashNode({ node }: { readonly node: Node }) {
  const attrs = slashAttrsOf(node)
  return (
    <>
      <span title={attrs.selectedDescription || undefined} className={chipClasses}>
        <SlashNodeDisplay nodeAttr={attrs} />
      </span>
      {INLINE_ATOM_TRAILING_SPACE}
    </>
  )
}

export function ReadOnlyPastedTextNode({ node }: { readonly node: Node }) {
  return <span className="whitespace-pre-wrap">{node.attrs.text as string}</span>
}
