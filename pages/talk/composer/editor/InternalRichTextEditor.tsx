/*
 * Ties one ComposerEditor object to React: it is made once, gets the current options after each
 * render, and is mounted into a div that React itself gives no children. The same object serves as
 * the handle behind the ref and as the value of EditorContext, where the toolbar and the other
 * parts drawn around the field find it. Which of those parts appear depends on the options.
 */
import { useImperativeHandle, useLayoutEffect, useRef, useState } from "react"
import { cn } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  CustomEmojiPopover,
  isEmptyDocument,
  replaceRangeWithCustomEmojiNode
} from "../../../editors/rich-text/index.ts"
import { ComposerEditor } from "./ComposerEditor.ts"
import { DrawnNodes } from "./DrawnNodes.tsx"
import { EditorContext, useEditorState } from "./EditorContext.ts"
import { FormattingToolbar } from "./formatting/FormattingToolbar.tsx"
import { GhostText } from "./ghost-text/GhostText.tsx"
import type { RichTextEditorProps } from "./RichTextEditorProps.ts"
import "../chips/editor.css"

/** The field in which messages are written, with formatting and chips. */
export function InternalRichTextEditor({
  ref,
  children,
  className,
  ...options
}: RichTextEditorProps) {
  const t = useTranslations("Chat.editor")
  const [editor] = useState(() => new ComposerEditor(options))
  const place = useRef<HTMLDivElement>(null)
  // Without a dependency list this runs after each render, so the editor calls the latest
  // callbacks. It stands above the mounting effect because effects run in order: the options are
  // set before the field is mounted.
  useLayoutEffect(() => editor.setOptions(options))
  useLayoutEffect(() => (place.current ? editor.mount(place.current) : undefined), [editor])
  useImperativeHandle(ref, () => editor, [editor])
  return (
    <EditorContext value={editor}>
      <div className={cn("composer-editor", className)}>
        <div ref={place} />
        {options.suggestion && <Suggestion suggestion={options.suggestion} />}
      </div>
      <DrawnNodes views={editor.inlineViews} />
      {!editor.isPlainText && <FormattingToolbar />}
      {options.customEmojiCatalog && (
        <CustomEmojiPopover
          editor={editor}
          catalog={options.customEmojiCatalog}
          label={t("emojis")}
          replaceRange={replaceRangeWithCustomEmojiNode}
        />
      )}
      {children}
    </EditorContext>
  )
}

function Suggestion({ suggestion }: { readonly suggestion: string }) {
  // While the document has content this is false, and React draws nothing.
  const isEmpty = useEditorState(({ doc }) => isEmptyDocument(doc))
  return isEmpty && <GhostText suggestion={suggestion} />
}
