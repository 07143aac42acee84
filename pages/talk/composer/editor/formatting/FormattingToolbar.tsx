/*
 * Draws the floating toolbar of the message editor, with one set of tools for selected text and
 * another for a link at the cursor. What shows is derived from the editor state through
 * useEditorState, so the buttons follow the selection. The buttons and fields that change the
 * document hand a ProseMirror command to one helper, which applies it and gives the focus back to
 * the text.
 */
import { toggleMark } from "prosemirror-commands"
import type { Command, EditorState } from "prosemirror-state"
import { useState, type ReactNode } from "react"
import {
  IconCode,
  IconLink,
  IconXmark,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuRadioItem,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import {
  FormatToggle,
  LinkAddressField,
  SelectionToolbar,
  removeLinkAt,
  setChatBlockType,
  setLink,
  type ChatBlockType
} from "../../../../editors/rich-text/index.ts"
import type { ComposerEditor } from "../ComposerEditor.ts"
import { useEditor, useEditorState } from "../EditorContext.ts"
import { applyCodeFormatting } from "./applyCodeFormatting.ts"
import { getCurrentChatBlockType, getToolbarTarget } from "./toolbarTarget.ts"

/** Stands above selected text, and at a link that the cursor is in. */
export function FormattingToolbar() {
  const t = useTranslations("Chat.editor.formatting")
  const editor = useEditor()
  // The selection changes with every key. Only what shows comes out of here.
  const targetType = useEditorState((state) => getToolbarTarget(state)?.type)
  // Focus is not part of the editor state, so it is read from the view. Without a view it counts
  // as not focused.
  const hasFocus = useEditorState(() => editor.view?.hasFocus() ?? false)
  return (
    <SelectionToolbar
      editor={editor}
      label={t("name")}
      hasTarget={targetType !== undefined}
      hasFocus={hasFocus}
      className="flex w-auto items-center gap-0.5 p-1"
    >
      {(onMenuOpenChange) =>
        targetType === "link" ? (
          <LinkTools />
        ) : (
          <SelectionTools onMenuOpenChange={onMenuOpenChange} />
        )
      }
    </SelectionToolbar>
  )
}

/**
 * The tools for selected text, or the address field in their place while a link is being named.
 * The link button is disabled when the selection begins and ends in different blocks. It cancels
 * mousedown so that the click does not take the focus from the text.
 */
function SelectionTools({
  onMenuOpenChange
}: {
  /**
   * Passed on from the toolbar, which in this way learns that the block menu is open.
   */
  readonly onMenuOpenChange: (isOpen: boolean) => void
}) {
  const t = useTranslations("Chat.editor.formatting")
  const editor = useEditor()
  // Kept here and not in the toolbar: when the link tools take over, this component goes and the
  // address field is closed with it.
  const [isNamingLink, setIsNamingLink] = useState(false)
  if (isNamingLink) return <LinkAddress onDone={() => setIsNamingLink(false)} />
  return (
    <>
      <BlockTypeMenu onOpenChange={onMenuOpenChange} />
      <MarkButton mark="strong" label={t("bold")}>
        <b>B</b>
      </MarkButton>
      <MarkButton mark="em" label={t("italic")}>
        <i>I</i>
      </MarkButton>
      <MarkButton mark="underline" label={t("underline")}>
        <u>U</u>
      </MarkButton>
      <MarkButton mark="strikethrough" label={t("strikethrough")}>
        <s>S</s>
      </MarkButton>
      <MarkButton mark="code" label={t("code")} command={applyCodeFormatting}>
        <IconCode size={16} aria-hidden />
      </MarkButton>
      <SivoButton
        variant="ghost"
        size="sm"
        mode="icon-only"
        icon={IconLink}
        aria-label={t("link")}
        onMouseDown={(event) => event.preventDefault()}
        onClick={() => setIsNamingLink(true)}
        disabled={editor.state.selection.$from.parent !== editor.state.selection.$to.parent}
      />
    </>
  )
}

interface MarkButtonProps {
  readonly mark: string
  readonly label: string
  /**
   * Runs instead of the plain toggle of the mark. Code uses it because it has a command of its
   * own.
   */
  readonly command?: Command
  readonly children: ReactNode
}

function MarkButton({ mark, label, command, children }: MarkButtonProps) {
  const editor = useEditor()
  const isOn = useEditorState((state) => isMarked(state, mark))
  // The name must be a mark of the schema; the exclamation mark silences the compiler and checks
  // nothing.
  const toggle = command ?? toggleMark(editor.state.schema.marks[mark]!)
  return (
    <FormatToggle label={label} isOn={isOn} onPress={() => run(editor, toggle)}>
      {children}
    </FormatToggle>
  )
}

/**
 * The order is that of the menu. Each entry is also a translation key, so a new type needs a text
 * under "Chat.editor.formatting".
 */
const blockTypes: readonly ChatBlockType[] = [
  "paragraph",
  "heading1",
  "heading2",
  "heading3",
  "bulletList",
  "orderedList",
  "blockquote",
  "codeBlock"
]

/**
 * Shows the block type at the cursor and changes it. On closing, the menu would put the focus on
 * its trigger; that is prevented, so the focus that `run` gives to the text stays there.
 */
function BlockTypeMenu({ onOpenChange }: { readonly onOpenChange: (isOpen: boolean) => void }) {
  const t = useTranslations("Chat.editor.formatting")
  const editor = useEditor()
  const current = useEditorState(getCurrentChatBlockType)
  return (
    <SivoDropdownMenu onOpenChange={onOpenChange}>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost" size="sm" aria-label={`${t("block")}: ${t(current)}`}>
          {t(current)}
          <SivoDropdownMenuTriggerChevronIcon />
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent onCloseAutoFocus={(event) => event.preventDefault()}>
        <SivoDropdownMenuRadioGroup
          value={current}
          onValueChange={(type) => run(editor, setChatBlockType(type as ChatBlockType))}
        >
          {blockTypes.map((type) => (
            <SivoDropdownMenuRadioItem key={type} value={type}>
              {t(type)}
            </SivoDropdownMenuRadioItem>
          ))}
        </SivoDropdownMenuRadioGroup>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}

function LinkAddress({ onDone }: { readonly onDone: () => void }) {
  const t = useTranslations("Chat.editor.formatting")
  const editor = useEditor()
  return (
    <LinkAddressField
      labels={{ address: t("link_address"), apply: t("link_apply") }}
      onApply={(address) => {
        // The address field closes only when the command could be applied. Otherwise it stays
        // open, although `run` has moved the focus to the text.
        if (run(editor, setLink(address))) onDone()
      }}
      onCancel={() => {
        // Cancelling runs no command, so the focus has to be given back here.
        onDone()
        editor.focus()
      }}
    />
  )
}

function LinkTools() {
  const t = useTranslations("Chat.editor.formatting")
  const editor = useEditor()
  // Gives a string and not the target object, so that an unchanged address compares as equal. The
  // empty string covers a moment when the state has no link any more but these tools are still
  // drawn.
  const href = useEditorState((state) => {
    const target = getToolbarTarget(state)
    return target?.type === "link" ? target.href : ""
  })
  return (
    <>
      <SivoButton variant="ghost" size="sm" href={href} target="_blank" rel="noopener noreferrer">
        <span className="max-w-60 truncate">{href}</span>
      </SivoButton>
      <SivoButton
        variant="ghost"
        size="sm"
        mode="icon-only"
        icon={IconXmark}
        aria-label={t("link_remove")}
        onMouseDown={(event) => event.preventDefault()}
        onClick={() => run(editor, removeLinkAt(editor.state.selection.from))}
      />
    </>
  )
}

/**
 * Applies a command to the state at the time of the click, not that of the last render. False
 * means that the command did not fit and nothing was dispatched; the text gets the focus either
 * way.
 */
function run(editor: ComposerEditor, command: Command): boolean {
  const isDone = command(editor.state, (transaction) => editor.dispatch(transaction))
  editor.focus()
  return isDone
}

function isMarked({ selection, doc, schema }: EditorState, mark: string): boolean {
  // True as soon as any part of the range has the mark: one bold word in a selected sentence
  // lights the button. An empty range gives false.
  return doc.rangeHasMark(selection.from, selection.to, schema.marks[mark]!)
}
