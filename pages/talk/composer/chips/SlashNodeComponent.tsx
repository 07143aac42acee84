import { cn } from "../../../base/design-system/index.ts"
import type { InlineView } from "../../../editors/rich-text/index.ts"
import { slashAttrsOf } from "../content/composerSchema.ts"
import { chipClasses } from "./chipClasses.ts"
import { useChatInputEditorExtensions, type ChipChoice } from "./chipContexts.ts"
import { moveCursorPastSlashNode } from "./moveCursorPastSlashNode.ts"
import { SlashNodeDisplay } from "./SlashNodeDisplay.tsx"

/** A chip in the composer. Some belong to the surface around it, which draws them itself. */
export function SlashNodeComponent({ view }: { readonly view: InlineView }) {
  const { SlashNode, ownsSlashNode } = useChatInputEditorExtensions()
  const isOwned = SlashNode && ownsSlashNode?.(slashAttrsOf(view.node))
  return isOwned ? <SlashNode view={view} /> : <WorkSlashNode view={view} />
}

export function WorkSlashNode({ view }: { readonly view: InlineView }) {
  const { ChipPicker, onInlineEntitySelect } = useChatInputEditorExtensions()
  const attrs = slashAttrsOf(view.node)
  const choose = ({ iconSrc, ...choice }: ChipChoice) =>
    onInlineEntitySelect?.({ ...choice, ...(iconSrc !== undefined && { iconUrl: iconSrc }) })
  if (!attrs.selectedValue && ChipPicker) return <ChipPicker onChoose={choose} />
  return (
    <span
      title={attrs.selectedDescription || undefined}
      className={cn(chipClasses, view.isSelected && "ring-2 ring-focus")}
      // A press puts the cursor behind the chip: within it there is no place for one.
      onMouseDown={(event) => {
        event.preventDefault()
        moveCursorPastSlashNode(view.view, view.getPos() ?? -1)
      }}
    >
      <SlashNodeDisplay nodeAttr={attrs} />
    </span>
  )
}
