/*
 * Puts one ComposerEditor into React: the editor mounts into an empty div, and React draws
 * everything around it. The same instance goes out through the ref and through EditorContext.
 * Nodes within the text are drawn by React as well, through portals into elements that the
 * editor's views supply.
 */
import {
  memo,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
  useSyncExternalStore
} from "react"
import { createPortal } from "react-dom"
import { InlineNode } from "../chips/InlineNode.tsx"
import { cn } from "../../../design-system/index.ts"
import { CustomEmojiPopover } from "../custom-emoji/CustomEmojiPopover.tsx"
import { ComposerEditor } from "./ComposerEditor.ts"
import { EditorContext, useEditorState } from "./EditorContext.ts"
import { FormattingToolbar } from "./formatting/FormattingToolbar.tsx"
import { GhostText } from "./ghost-text/GhostText.tsx"
import { isEmptyDocument } from "./plugins/placeholderPlugin.ts"
import type { InlineViews } from "./InlineViews.ts"
import type { RichTextEditorProps } from "./RichTextEditorProps.ts"
import "./editor.css"

/** The field in which messages are written, with formatting and chips. */
export function InternalRichTextEditor({
  ref,
  children,
  className,
  ...options
}: RichTextEditorProps) {
  // Only the options of the first render go in here; later ones arrive through setOptions.
  const [editor] = useState(() => new ComposerEditor(options))
  const place = useRef<HTMLDivElement>(null)
  // Runs after every render, as it has no dependency list. It has to stand before the mounting
  // effect: effects run in the order they are written, so the editor is mounted with current
  // options.
  useLayoutEffect(() => editor.setOptions(options))
  // What mount returns serves as the cleanup.
  useLayoutEffect(() => (place.current ? editor.mount(place.current) : undefined), [editor])
  useImperativeHandle(ref, () => editor, [editor])
  return (
    <EditorContext value={editor}>
      <div className={cn("composer-editor", className)}>
        <div ref={place} />
        {options.suggestion && <Suggestion suggestion={options.suggestion} />}
      </div>
      <DrawnNodes views={editor.inlineViews} />
      <FormattingToolbar />
      {options.customEmojiCatalog && <CustomEmojiPopover catalog={options.customEmojiCatalog} />}
      {children}
    </EditorContext>
  )
}

function Suggestion({ suggestion }: { readonly suggestion: string }) {
  const isEmpty = useEditorState(({ doc }) => isEmptyDocument(doc))
  return isEmpty && <GhostText suggestion={suggestion} />
}

/** Chips, emojis and folded texts, each in the place that the editor gave it. */
const DrawnNodes = memo(({ views }: { readonly views: InlineViews }) =>
  useSyncExternalStore(views.subscribe, views.all).map((view) =>
    createPortal(<InlineNode view={view} />, view.dom, view.key)
  )
)
