/*
 * Builds the plugin that brings pasted and dropped data into the composer. The DOM paste listener
 * comes first and inserts very long or purely plain texts itself. Otherwise the toolkit parses,
 * through the text hooks or the HTML hooks, and then asks handlePaste, which takes pictures,
 * inserts the text slice or leaves the insertion to the toolkit. Two variables in the closure
 * carry what the text hooks learnt to handlePaste, so they are reset at the start of each paste.
 */
import { DOMParser, Slice, type ParseOptions } from "prosemirror-model"
import { Plugin } from "prosemirror-state"
import type { EditorView } from "prosemirror-view"
import { createFoldedSlice } from "../../chips/pastedTextNode.ts"
import { composerBaseSchema } from "../../content/composerSchema.ts"
import { createPastedTextSlice, createPlainSlice } from "../../content/createMarkdownSlice.ts"
import { FOLDED_TEXT_LENGTH, MAX_UNFOLDED_TEXT_LENGTH } from "../../content/pastedTexts.ts"
import { toPlainSlice } from "../../content/plainLines.ts"
import { serializeMarkdownSlice } from "../../content/serializeMarkdownSlice.ts"
import { getFormattingLeafText } from "../formatting/getFormattingLeafText.ts"
import { linkify } from "../linkify.ts"
import { CrlfSafeDOMParser } from "../plugins/CrlfSafeDOMParser.ts"
import { cleanPastedDom } from "./cleanPastedDom.ts"
import { getImageOnlyClipboardHtmlSources } from "./clipboardImages.ts"
import { markWordLists } from "./restoreWordLists.ts"

export interface PasteOptions {
  /** Takes the characters alone, and the chips that were copied in a composer. */
  readonly isPlainText?: boolean
  /**
   * Gets the text as the clipboard holds it, before terminal codes are removed or a long text is
   * folded.
   */
  readonly onTextPasted: (text: string) => void
  /** False: nobody takes files here. */
  readonly onFiles: (files: readonly File[], origin: "paste" | "drop") => boolean
  /** Pictures that the clipboard names by their addresses. */
  readonly onImageSources: (sources: readonly string[]) => Promise<void>
}

/** Takes from the clipboard what the composer can hold: text, formatting, files and pictures. */
export function createPasteHandlers(options: PasteOptions): Plugin {
  let isPlainTextPaste = false
  /** The text as it is to stand in the document. The toolkit opens what it gets from the parser. */
  let textSlice: Slice | null = null
  // Reading also clears the flag, so it cannot reach a later paste whose HTML goes past
  // transformPastedText.
  const consumePlainTextPaste = () => {
    const isPlain = isPlainTextPaste
    isPlainTextPaste = false
    return isPlain
  }
  const { isPlainText = false } = options
  // linkify changes texts and marks but not the nesting, so the open depths still fit the new
  // content.
  const toOwnSlice = (slice: Slice): Slice =>
    isPlainText
      ? toPlainSlice(slice, composerBaseSchema)
      : new Slice(linkify(slice.content), slice.openStart, slice.openEnd)
  // For slices that the toolkit does not insert. It therefore applies toOwnSlice and sets the two
  // metas that the toolkit gives its own pastes, so other plugins can still recognise one.
  const insert = (view: EditorView, slice: Slice): void => {
    const { tr } = view.state
    tr.replaceSelection(toOwnSlice(slice)).scrollIntoView()
    view.dispatch(tr.setMeta("paste", true).setMeta("uiEvent", "paste"))
  }
  return new Plugin({
    props: {
      domParser: new CrlfSafeDOMParser(composerBaseSchema, rules),
      clipboardParser: new ClipboardParser(composerBaseSchema, rules),
      clipboardTextSerializer: (slice) =>
        isPlainText ? textOfLines(slice) : serializeMarkdownSlice(slice),
      handleDOMEvents: {
        paste(view, event) {
          isPlainTextPaste = false
          textSlice = null
          const text = event.clipboardData?.getData("text/plain") ?? ""
          const html = event.clipboardData?.getData("text/html") ?? ""
          // Chips are recognised by their HTML. Taking the text alone would turn them into mere
          // characters.
          const holdsChips = html.includes("data-copied-chip")
          const isOnlyText = isPlainText && text !== "" && !holdsChips
          // False leaves the event to the toolkit and the hooks below. A text of exactly the
          // maximum length still goes that way unless it is taken as plain characters.
          if (!isOnlyText && text.length <= MAX_UNFOLDED_TEXT_LENGTH) return false
          // Its formatting is not even looked at.
          event.preventDefault()
          options.onTextPasted(text)
          // The text hooks do not run on this path, so terminal codes must be removed here too.
          insert(view, createTextSlice(removeTerminalCodes(text), true))
          return true
        }
      },
      transformPastedHTML: markWordLists,
      // Runs before clipboardTextParser, which needs the flag that is set here.
      transformPastedText(text, isPlain) {
        isPlainTextPaste = isPlain
        return removeTerminalCodes(text)
      },
      clipboardTextParser(text) {
        // Kept as well as returned, because handlePaste inserts this slice and not the toolkit's
        // version of it.
        textSlice = createTextSlice(text, isPlainTextPaste)
        return textSlice
      },
      transformPasted: toOwnSlice,
      handlePaste(view, event) {
        const text = event.clipboardData?.getData("text/plain") ?? ""
        const isPlain = consumePlainTextPaste()
        // Pictures are taken only where the text is blank, and not when a plain paste was asked
        // for. If nobody takes them, the paste goes on below.
        if (!text.trim() && !isPlain && takePictures(event.clipboardData, options)) return true
        options.onTextPasted(text)
        // Null after an HTML paste, which does not pass clipboardTextParser. The toolkit then
        // inserts what it parsed.
        if (!textSlice) return false
        insert(view, textSlice)
        return true
      },
      handleDrop(_view, event, _slice, isMoved) {
        // Content moved within the editor is left to the toolkit.
        if (isMoved) return false
        const files = readFiles(event.dataTransfer)
        return files.length > 0 && options.onFiles(files, "drop")
      }
    }
  })
}

const { rules } = DOMParser.fromSchema(composerBaseSchema)

class ClipboardParser extends CrlfSafeDOMParser {
  /**
   * The cleaning changes `dom` in place, so it must come before the rules read it.
   */
  override parseSlice(dom: globalThis.Node, options?: ParseOptions): Slice {
    // What was copied in a composer is clean already.
    if (dom instanceof HTMLElement && !dom.querySelector("[data-pm-slice]")) cleanPastedDom(dom)
    return super.parseSlice(dom, options)
  }
}

function createTextSlice(text: string, isPlain: boolean): Slice {
  // Length is checked first, so a long text is folded whether it was pasted plain or not.
  if (text.length >= FOLDED_TEXT_LENGTH) return createFoldedSlice(text)
  return isPlain ? createPlainSlice(text) : createPastedTextSlice(text)
}

const textOfLines = ({ content }: Slice): string =>
  content.textBetween(0, content.size, "\n", getFormattingLeafText)

function takePictures(data: DataTransfer | null, options: PasteOptions): boolean {
  // Files go before addresses: a copied picture may come as both, and should not be taken twice.
  const files = readFiles(data)
  if (files.length > 0) return options.onFiles(files, "paste")
  // The plain text is passed as empty because handlePaste has already found it blank.
  const sources = getImageOnlyClipboardHtmlSources(data?.getData("text/html") ?? "", "")
  // Not awaited, since the handler must say at once whether it took the paste.
  if (sources.length > 0) void options.onImageSources(sources)
  return sources.length > 0
}

/** Dragged and pasted things that are files. Folders have none. */
export function readFiles(data: DataTransfer | null): File[] {
  return Array.from(data?.items ?? []).flatMap((item) => {
    const isFolder = item.webkitGetAsEntry()?.isDirectory
    const file = item.kind === "file" && !isFolder ? item.getAsFile() : null
    return file ? [file] : []
  })
}

/** Colours, cursor moves and other codes of a terminal. Line ends and tabs stay. */
function removeTerminalCodes(text: string): string {
  return text.replace(/[^\P{Cc}\n\r\t](?:\[[\d;?]*[ -/]*[@-~]|\]\P{Cc}*\p{Cc}\\?)?/gu, "")
}
