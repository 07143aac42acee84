import { memo, useImperativeHandle, useLayoutEffect, useRef, useState } from "react"
import { useSyncExternalStore } from "react"
import { createPortal } from "react-dom"
import { InlineNode } from "../chips/InlineNode.tsx"
import { cn } from "../../../design-system/index.ts"
import { ComposerEditor } from "./ComposerEditor.ts"
import { EditorContext } from "./EditorContext.ts"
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
  const [editor] = useState(() => new ComposerEditor(options))
  const place = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => editor.setOptions(options))
  useLayoutEffect(() => (place.current ? editor.mount(place.current) : undefined), [editor])
  useImperativeHandle(ref, () => editor, [editor])
  return (
    <EditorContext value={editor}>
      <div ref={place} className={cn("composer-editor", className)} />
      <DrawnNodes views={editor.inlineViews} />
      {children}
    </EditorContext>
  )
}

/** Chips, emojis and folded texts, each in the place that the editor gave it. */
const DrawnNodes = memo(({ views }: { readonly views: InlineViews }) =>
  useSyncExternalStore(views.subscribe, views.all).map((view) =>
    createPortal(<InlineNode view={view} />, view.dom, view.key)
  )
)
