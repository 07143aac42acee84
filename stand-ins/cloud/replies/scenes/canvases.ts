/*
 * Decides between writing new documents and changing those the chat has. A size in KB yields one
 * long text and ends there; otherwise comments, or a message that names no kind of document, lead
 * to corrections, and all else to fresh copies from `documents`. Corrections run through `follow`
 * for markdown and `fillCell` for workbooks, one wish after the other.
 */
import {
  isSpreadsheetCanvasFolder,
  type CanvasFolder
} from "#shared/records/canvas/CanvasFolder.ts"
import { changeWorkbook } from "../../canvases/changeWorkbook.ts"
import type { CanvasComment } from "../../canvases/readCanvasComments.ts"
import { documents, type DocumentName } from "./canvasDocuments.ts"
import type { Scene } from "./Scene.ts"

/** Writes documents beside the chat, one of each type, and changes them as it is asked to. */
export const canvases: Scene = {
  name: "canvases",
  asksFor: /\bcanvas(es)?\b|\bharvest report\b/i,
  // A comment needs no word beside it.
  goesOnWith: /^/,
  title: (question) => (/report/i.test(question) ? "The year at the dairy" : "Documents"),
  answer(answer, { text, canvases: written = [], canvasComments = [] }) {
    // "64 KB" asks for 64,000 characters. Without such a number this is 0, and the usual paths
    // follow.
    const kilobytes = Number(/(\d+) KB/.exec(text)?.[1] ?? 0)
    if (kilobytes > 0) {
      const content = sayMuch(kilobytes * 1000)
      if (/in the chat/i.test(text)) answer.say(content, longPieces)
      else answer.write({ ...documents.report(), content }, longPieces)
      return
    }
    const wanted = findWanted(text)
    // Comments decide alone if there are some. Without them, and with no kind named, the last
    // document is meant; a named kind leaves this empty, so that it is written afresh below.
    const corrected = written.filter(
      ({ id }) =>
        canvasComments.some(({ canvasId }) => canvasId === id) ||
        (canvasComments.length === 0 && wanted.length === 0 && id === written.at(-1)?.id)
    )
    if (corrected.length === 0) {
      answer.say("Here it is, beside our chat. You can change anything in it.\n\n")
      // A question that names no kind gets one of each, in the order of `documents`.
      for (const name of wanted.length > 0 ? wanted : names) {
        const document = documents[name]()
        const isSeenGrowing = name === "deck" && /slide by slide/i.test(text)
        answer.write(isSeenGrowing ? { ...document, slideCount: 3 } : document)
      }
      answer.say("\n\nSelect a passage to tell me what should be different there.")
      return
    }
    for (const { id, identifier, type, title, content, folder, files, options } of corrected) {
      const comments = canvasComments.filter(({ canvasId }) => canvasId === id)
      // Without comments the whole message serves as one wish. It has no selected text and no
      // cell, so it adds a note to a markdown document and leaves a workbook as it is.
      const wishes = comments.length > 0 ? comments : [{ canvasId: id, instruction: text }]
      // Comments point to a record by its `id`, but it is written again under its `identifier`.
      // Each wish works on the outcome of the one before.
      answer.write({
        id: identifier,
        type,
        title: title ?? "",
        content: type === "text/markdown" ? wishes.reduce(follow, content) : content,
        folder: isSpreadsheetCanvasFolder(folder) ? wishes.reduce(fillCell, folder) : folder,
        files,
        ...(options?.language !== undefined && { language: options.language })
      })
    }
    answer.say("\n\nChanged. All else is as you left it.")
  }
}

const longPieces = { timesLarger: 40 }

/** The report again and again, up to so many characters. */
function sayMuch(length: number): string {
  const [report = ""] = documents.report().content.split("## How the milk goes")
  // Rounding up makes the repeated text at least long enough before it is cut: a part of 400
  // characters is repeated 3 times for a length of 1,000.
  return report.repeat(Math.ceil(length / report.length)).slice(0, length)
}

const names = Object.keys(documents) as DocumentName[]

const words: Readonly<Record<DocumentName, RegExp>> = {
  report: /report|text|markdown/i,
  table: /table/i,
  diagram: /diagram/i,
  picture: /picture|svg/i,
  page: /\bpage|html/i,
  code: /code|script/i,
  project: /project|react|\bapp\b/i,
  workbook: /workbook|spreadsheet/i,
  deck: /deck|slides|presentation/i
}

/**
 * Several kinds can match, and they come in the order of `names`, not in that of the question.
 */
const findWanted = (question: string): DocumentName[] =>
  names.filter((name) => words[name].test(question))

/** Puts the words that an instruction quotes in the passage's place; else notes what is wanted. */
function follow(content: string, { selectedText, instruction }: CanvasComment): string {
  const quoted = /["“](.+?)["”]/.exec(instruction)?.[1]
  // Only the first occurrence is replaced. The function keeps `$` signs in the quoted words from
  // being read as replacement patterns.
  return selectedText && quoted !== undefined && content.includes(selectedText)
    ? content.replace(selectedText, () => quoted)
    : `${content.trimEnd()}\n\n**To do:** ${instruction}\n`
}

/** Puts the words that an instruction quotes, or its number, into the cell that it is about. */
function fillCell(folder: CanvasFolder, { cell, instruction }: CanvasComment): CanvasFolder {
  // The leftmost quotation or number wins: "Make it 450" gives the text `450`.
  const [, quoted, number] = /["“](.+?)["”]|(-?\d+(?:\.\d+)?)/.exec(instruction) ?? []
  const value = quoted ?? number
  const file = folder.files[folder.entryPoint]
  // Without a cell, a value or the entry file, the folder goes back unchanged.
  if (!cell || value === undefined || !file) return folder
  const changed = Buffer.from(changeWorkbook(Buffer.from(file.content, "base64"), cell, value))
  const content = changed.toString("base64")
  return {
    ...folder,
    files: {
      ...folder.files,
      [folder.entryPoint]: { ...file, content, sizeBytes: changed.length }
    }
  }
}
