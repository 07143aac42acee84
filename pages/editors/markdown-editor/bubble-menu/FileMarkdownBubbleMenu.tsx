/*
 * Shows a toolbar above selected text, with toggles for marks, links and kinds of blocks. The
 * outer component decides whether the toolbar has a target and counts as focused, and `Entries`
 * draws the buttons of an editable text. Marks are reported to the owner through `onToggleMark`,
 * while links and block types run here as commands on the editor. `Entries` has three faces: the
 * address field of a link, the folded row and the full row.
 */
import type { Command, EditorState } from "prosemirror-state"
import { useState, useSyncExternalStore, type ReactNode } from "react"
import {
  IconCode,
  IconLink,
  IconOrderedList,
  IconPilcrow,
  IconTextUnderline,
  IconUnorderedList3
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  FormatToggle,
  LinkAddressField,
  SelectionToolbar,
  removeLinkAt,
  setChatBlockType,
  setLink,
  type ChatBlockType
} from "../../rich-text/index.ts"
import { getCurrentBlockType, hasSingleBlockType } from "../blocks/blockTypes.ts"
import type { FileMarkdownEditor } from "../editor/FileMarkdownEditor.ts"
import { useMarkdownEditorState } from "../editor/useMarkdownEditorState.ts"
import type { TextMark } from "./activeTextMarks.ts"
import { BubbleMenuEntries } from "./BubbleMenuEntries.tsx"
import { BubbleMenuSeparator } from "./processChildren.ts"

export interface FileMarkdownBubbleMenuProps {
  readonly editor: FileMarkdownEditor
  readonly activeMarks: readonly TextMark[]
  /**
   * While this is true the toolbar has no target, whatever is selected.
   */
  readonly isGenerating: boolean
  readonly onToggleMark: (mark: TextMark) => void
  /** More entries, before the menu's own. */
  readonly children?: ReactNode
  /** In pixels: in a narrower editor the menu's own entries wait behind one button. */
  readonly foldsBelow?: number
}

/** Stands above selected text, with what can be made of it. Where that is only read, it has the owner's entries alone. */
export function FileMarkdownBubbleMenu(props: FileMarkdownBubbleMenuProps) {
  const { editor, isGenerating, children } = props
  const t = useTranslations("MarkdownEditor.formatting")
  const hasText = useMarkdownEditorState(editor, hasFormattableSelection)
  // The selector reads the view instead of the state it is given, and counts a view that doesn't
  // exist yet as unfocused.
  const hasFocus = useMarkdownEditorState(editor, () => editor.view?.hasFocus() ?? false)
  // The browser's own selection is followed as well, since it stands in for focus where the text
  // can't be edited.
  const isSelected = useSyncExternalStore(followSelection, () => isSelectedIn(editor.view?.dom))
  const isRead = !editor.isEditable
  return (
    <SelectionToolbar
      editor={editor}
      label={t("name")}
      hasTarget={hasText && !isGenerating && (!isRead || children !== undefined)}
      // Text that is only read has no focus.
      hasFocus={isRead ? isSelected : hasFocus}
      className="w-auto max-w-(--radix-popper-available-width) p-1"
    >
      {() =>
        isRead ? (
          <BubbleMenuEntries intensity="subtle">{children}</BubbleMenuEntries>
        ) : (
          <Entries {...props} />
        )
      }
    </SelectionToolbar>
  )
}

/**
 * Defined outside of the component so that it stays the same function between renders; a new one
 * each time would make React subscribe again.
 */
function followSelection(listener: () => void): () => void {
  document.addEventListener("selectionchange", listener)
  return () => document.removeEventListener("selectionchange", listener)
}

function isSelectedIn(text: HTMLElement | undefined): boolean {
  const selection = getSelection()
  // Only the anchor, where the selection began, has to lie in the text. A bare cursor or a missing
  // view gives false.
  return selection?.isCollapsed === false && text?.contains(selection.anchorNode) === true
}

function Entries({
  editor,
  activeMarks,
  onToggleMark,
  children,
  foldsBelow = 0
}: FileMarkdownBubbleMenuProps) {
  const t = useTranslations("MarkdownEditor.formatting")
  // The width is measured once, when the entries mount, so a later resize doesn't fold them. With
  // `foldsBelow` at 480, a width of 479 starts folded and 480 unfolded; without a view the width
  // counts as infinite.
  const [isUnfolded, setIsUnfolded] = useState(
    () => (editor.view?.dom.clientWidth ?? Infinity) >= foldsBelow
  )
  const [isNamingLink, setIsNamingLink] = useState(false)
  const isLink = useMarkdownEditorState(editor, isLinked)
  // Reads the state at the time of the press, and gives focus back to the text whether or not the
  // command applied. The result tells the caller which it was.
  const run = (command: Command) => {
    const isDone = command(editor.state, (transaction) => editor.dispatch(transaction))
    editor.focus()
    return isDone
  }
  const blockType = useMarkdownEditorState(editor, getSelectedBlockType)
  const mark = (name: TextMark, sign: ReactNode) => (
    <FormatToggle
      label={t(name)}
      isOn={activeMarks.includes(name)}
      onPress={() => onToggleMark(name)}
    >
      {sign}
    </FormatToggle>
  )
  // The type admits only kinds that have an entry in `blockSigns`, so a new button needs its sign
  // there first.
  const block = (type: ChatBlockType & keyof typeof blockSigns) => (
    <FormatToggle
      label={t(type)}
      isOn={blockType === type}
      onPress={() => run(setChatBlockType(type))}
    >
      {blockSigns[type]}
    </FormatToggle>
  )
  if (isNamingLink) {
    return (
      <LinkAddressField
        labels={{ address: t("link_address"), apply: t("link_apply") }}
        onApply={(address) => {
          // The field closes only if the command took the address; otherwise it stays for another
          // try.
          if (run(setLink(address))) setIsNamingLink(false)
        }}
        onCancel={() => {
          setIsNamingLink(false)
          editor.focus()
        }}
      />
    )
  }
  // All hooks stand above these early returns, because React needs them in the same order on every
  // render.
  if (!isUnfolded) {
    return (
      <BubbleMenuEntries intensity="subtle">
        {children}
        <BubbleMenuSeparator />
        <FormatToggle label={t("name")} isOn={false} onPress={() => setIsUnfolded(true)}>
          <span aria-hidden>Aa</span>
        </FormatToggle>
      </BubbleMenuEntries>
    )
  }
  return (
    <BubbleMenuEntries intensity="subtle">
      {children}
      <BubbleMenuSeparator />
      {mark("strong", <b>B</b>)}
      {mark("em", <i>I</i>)}
      {mark("underline", <IconTextUnderline size={16} aria-hidden />)}
      {mark("strikethrough", <s>S</s>)}
      {mark("code", <IconCode size={16} aria-hidden />)}
      <FormatToggle
        label={t("link")}
        isOn={isLink}
        onPress={() =>
          isLink ? run(removeLinkAt(editor.state.selection.from + 1)) : setIsNamingLink(true)
        }
      >
        <IconLink size={16} aria-hidden />
      </FormatToggle>
      <BubbleMenuSeparator />
      {block("paragraph")}
      {block("heading1")}
      {block("heading2")}
      {block("heading3")}
      <BubbleMenuSeparator />
      {block("bulletList")}
      {block("orderedList")}
    </BubbleMenuEntries>
  )
}

const blockSigns = {
  paragraph: <IconPilcrow size={16} aria-hidden />,
  heading1: <span aria-hidden>H1</span>,
  heading2: <span aria-hidden>H2</span>,
  heading3: <span aria-hidden>H3</span>,
  bulletList: <IconUnorderedList3 size={16} aria-hidden />,
  orderedList: <IconOrderedList size={16} aria-hidden />
}

/** Null where blocks of several kinds are selected. */
function getSelectedBlockType(state: EditorState): string | null {
  const { $from, $to } = state.selection
  // Within one text block the innermost kind counts, even if a container has another: a selection
  // inside the heading of `> # title` gives heading1, where `hasSingleBlockType` alone would see a
  // quote and a heading and lead to null.
  const isInOneBlock = $from.parent.isTextblock && $from.sameParent($to)
  return isInOneBlock || hasSingleBlockType({ state }) ? getCurrentBlockType({ state }) : null
}

function isLinked({ doc, schema, selection }: EditorState): boolean {
  // True as soon as any part of the range is linked, so a selection that is linked in part also
  // shows the toggle as on.
  return doc.rangeHasMark(selection.from, selection.to, schema.marks.link!)
}

function hasFormattableSelection({ doc, selection }: EditorState): boolean {
  const { $from, $to, from, to, empty } = selection
  // Only the blocks at the two ends are checked, so a code block that lies wholly between them
  // doesn't hide the menu.
  const isInCode = [$from, $to].some(({ parent }) => parent.type.spec.code)
  // Blocks are joined by a space and then trimmed, so a selection across nothing but empty
  // paragraphs has no text to format.
  return !empty && !isInCode && doc.textBetween(from, to, " ").trim() !== ""
}
