/*
 * Draws chips and pasted texts where nothing can be edited. A chip whose plugin has a known page
 * becomes a link, any other a plain span with the same content. The chip also writes its own
 * trailing space, which drawChildren in ReadOnlyEditorContent relies on when it strips that space
 * from the text after it.
 */
import type { Node } from "prosemirror-model"
import { cn } from "../../../base/design-system/index.ts"
import { AppLink } from "../../../service/navigation/index.ts"
import { INLINE_ATOM_TRAILING_SPACE, slashAttrsOf } from "../content/composerSchema.ts"
import { chipClasses } from "./chipClasses.ts"
import { usePluginMention } from "./PluginMentions.tsx"
import { SlashNodeDisplay } from "./SlashNodeDisplay.tsx"

/** A chip in a message. A plugin's leads to the plugin. */
export function ReadOnlySlashNode({ node }: { readonly node: Node }) {
  const attrs = slashAttrsOf(node)
  // Undefined when the chip names no plugin, the plugin is not known, or it has no page.
  const href = usePluginMention(attrs.pluginName)?.href
  const title = attrs.selectedDescription || undefined
  const content = <SlashNodeDisplay nodeAttr={attrs} />
  return (
    <>
      {href === undefined ? (
        <span title={title} className={chipClasses}>
          {content}
        </span>
      ) : (
        <AppLink
          href={href}
          title={title}
          className={cn(chipClasses, "cursor-pointer no-underline hover:underline")}
        >
          {content}
        </AppLink>
      )}
      {INLINE_ATOM_TRAILING_SPACE}
    </>
  )
}

/**
 * Shown in full rather than folded, with its line breaks and spaces kept.
 */
export function ReadOnlyPastedTextNode({ node }: { readonly node: Node }) {
  return <span className="whitespace-pre-wrap">{node.attrs.text as string}</span>
}
