import { EditableElement, setChildText, siblingName } from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { slideNumberText } from "../reading/deck/slideNumberText.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { copyElement } from "../writing/copyElement.ts"
import { drawingIdOf, isRunElement, locateParagraph } from "../writing/locate.ts"
import { retimeParagraphs } from "../writing/retimeParagraphs.ts"
import { type RunPatch, writeRunProperties } from "../writing/writeRunProperties.ts"
import { changePart } from "./changeDeck.ts"

/** A piece of a new text. */
export interface RunPiece {
  /** The run that it comes from; none in an empty paragraph. Paragraphs count from the first that is replaced. */
  readonly from: RunPlace | null
  /** Without a break in it, or one `LINE_BREAK` alone. */
  readonly text: string
  readonly patch?: RunPatch
}

interface RunPlace {
  readonly paragraph: number
  readonly run: number
}

/** Begins a new line in the same paragraph. */
export const LINE_BREAK = "\v"

/**
 * Paragraphs in place of others. Runs that are named again stay the elements that they were, with their links,
 * fields, languages and fonts. Formulas, which no text shows, keep their place between them.
 */
export const replaceParagraphs = (
  source: PptxSourceModel,
  handle: SourceHandle,
  count: number,
  paragraphs: readonly (readonly RunPiece[])[]
): PptxSourceModel =>
  changePart(source, handle.partPath, (root) => {
    const first = locateParagraph(root, handle)
    const siblings = first.parent!.childrenNamed("p")
    const place = siblings.indexOf(first)
    const replaced = siblings.slice(place, place + count)
    if (replaced.length !== count || paragraphs.length === 0) {
      throw new Error(`there are no ${count} paragraphs from '${handle.nodeId ?? ""}' on`)
    }
    const slideNumber = source.presentation.slidePartPaths.indexOf(handle.partPath) + 1
    const number = slideNumberText(source, slideNumber)
    const written = new ParagraphWriter(replaced, number).write(paragraphs)
    if (written.length === count && written.every((one, at) => one === replaced[at])) return
    const parent = first.parent!
    const behind = siblings[place + count] ?? null
    for (const element of replaced) element.remove()
    for (const element of written) parent.insert(element, behind)
    const shapeId = drawingIdOf(parent.parent!)
    if (shapeId !== undefined) {
      retimeParagraphs(root, shapeId, { at: place, before: count, after: written.length })
    }
  })

class ParagraphWriter {
  readonly #paragraphs: readonly EditableElement[]
  /** What the slide shows as its number, whatever its file says. */
  readonly #slideNumber: string
  /** The runs of each paragraph as they were. */
  readonly #runs: readonly (readonly EditableElement[])[]
  /** Elements that are written already: who needs one again gets a copy of what it was. */
  readonly #used = new Map<EditableElement, EditableElement>()
  /** What is no run, in its order, with the number of the run before it. */
  readonly #others: { readonly after: number; readonly element: EditableElement }[] = []

  constructor(paragraphs: readonly EditableElement[], slideNumber: string) {
    this.#paragraphs = paragraphs
    this.#slideNumber = slideNumber
    this.#runs = paragraphs.map((paragraph) => paragraph.elements.filter(isRunElement))
    paragraphs.forEach((paragraph, index) => {
      let run = -1
      for (const element of paragraph.elements) {
        if (isRunElement(element)) run += 1
        else if (!OF_PARAGRAPH.has(element.local)) {
          this.#others.push({ after: numberOf({ paragraph: index, run }), element })
        }
      }
    })
  }

  write(paragraphs: readonly (readonly RunPiece[])[]): readonly EditableElement[] {
    return paragraphs.map((pieces, index) => {
      const origin = pieces[0]?.from?.paragraph ?? Math.min(index, this.#paragraphs.length - 1)
      const template = this.#paragraphs[origin]!
      const next = paragraphs
        .slice(index + 1)
        .flat()
        .find(({ from }) => from)?.from
      const last = pieces.findLast(({ from }) => from)?.from
      const isEnd = !next || next.paragraph > (last?.paragraph ?? origin)
      const content = [
        ...pieces.flatMap((piece) => [
          ...(piece.from ? this.#takeOthers(numberOf(piece.from)) : []),
          ...(piece.text === "" ? [] : [this.#writeRun(template, piece)])
        ]),
        // Behind the last of its texts stands what the paragraph still has.
        ...this.#takeOthers(
          isEnd ? numberOf({ paragraph: (last?.paragraph ?? origin) + 1, run: -1 }) : numberOf(next)
        )
      ]
      return this.#writeParagraph(template, content)
    })
  }

  #takeOthers(before: number): EditableElement[] {
    const count = this.#others.findIndex(({ after }) => after >= before)
    return this.#others
      .splice(0, count === -1 ? this.#others.length : count)
      .map(({ element }) => element)
  }

  #writeParagraph(template: EditableElement, content: readonly EditableElement[]): EditableElement {
    const isNew = this.#used.has(template)
    const take = (local: string) => template.childrenNamed(local).map((one) => this.#take(one))
    const wanted = [...take("pPr"), ...content, ...take("endParaRPr")]
    const paragraph = isNew ? EditableElement.create(template.name) : template
    this.#used.set(template, template)
    const { elements } = paragraph
    const isSame =
      wanted.length === elements.length && wanted.every((one, at) => one === elements[at])
    if (!isSame) paragraph.replaceChildren(wanted)
    return paragraph
  }

  #writeRun(template: EditableElement, { from, text, patch }: RunPiece): EditableElement {
    const origin = from && this.#runs[from.paragraph]?.[from.run]
    if (from && !origin) throw new Error(`a text has no run ${from.run} to go on from`)
    const wanted = text === LINE_BREAK ? "br" : "r"
    // A field that somebody has written over is a text like any other, and so is the same number behind it.
    const isField =
      origin?.local === "fld" && !this.#used.has(origin) && this.#fieldText(origin) === text
    const before = origin && (this.#used.get(origin) ?? origin)
    const run =
      origin && (isField || origin.local === wanted)
        ? this.#take(origin)
        : createRun(
            siblingName(template, wanted),
            before?.child("rPr") ?? template.child("endParaRPr")
          )
    const isText = wanted === "r" && !isField
    if (isText && run.child("t")?.text !== text) setChildText(run, "t", text)
    if (patch && Object.keys(patch).length > 0) writeRunProperties(run, patch)
    return run
  }

  #fieldText(field: EditableElement): string | undefined {
    return field.get("type") === "slidenum" ? this.#slideNumber : field.child("t")?.text
  }

  /** The element itself for the first who asks, and copies of what it was for all others. */
  #take(element: EditableElement): EditableElement {
    const before = this.#used.get(element)
    if (before) return before.clone()
    this.#used.set(element, element.clone())
    return element
  }
}

const OF_PARAGRAPH: ReadonlySet<string> = new Set(["pPr", "endParaRPr"])
const MOST_RUNS = 2 ** 24
const numberOf = ({ paragraph, run }: RunPlace): number => paragraph * MOST_RUNS + run + 1

/** An empty paragraph says at its end what a text in it will look like. */
export function createRun(name: string, look: EditableElement | undefined): EditableElement {
  const run = EditableElement.create(name)
  if (look) run.insert(copyElement(look, siblingName(run, "rPr")))
  return run
}
