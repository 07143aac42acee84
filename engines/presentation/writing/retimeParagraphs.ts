import type { EditableElement } from "../../office-files/index.ts"
import { descendantsOf, removeTargets, timingsOf } from "./pruneTiming.ts"

/** Paragraphs of a text that have taken the place of others, counted from 0. */
export interface ReplacedParagraphs {
  readonly at: number
  readonly before: number
  readonly after: number
}

/**
 * Lets animations follow the paragraphs that they belong to, where a text comes paragraph by paragraph. New ones
 * come in as the one before them does, or else they would show from the start.
 */
export function retimeParagraphs(
  root: EditableElement,
  shapeId: string,
  { at, before, after }: ReplacedParagraphs
): void {
  const growth = after - before
  if (growth === 0) return
  const last = at + before - 1
  for (const timing of timingsOf(root)) {
    const ranges = rangesOf(timing, shapeId)
    const clicks = growth > 0 ? clicksOf(timing).filter((one) => isFor(one, shapeId, last)) : []
    const staying = new Set(clicks.flatMap((click) => rangesOf(click, shapeId)))
    for (const click of clicks) addClicks(timing, click, shapeId, last + 1, growth)
    const lost = ranges.filter((range) => {
      if (staying.has(range)) return false
      const [start, end] = [Number(range.get("st")), Number(range.get("end"))]
      const first = start > last ? start + growth : Math.min(start, at + after)
      const final = end >= last ? end + growth : Math.min(end, at + after - 1)
      if (first <= final) setRange(range, first, final)
      return first > final
    })
    if (lost.length > 0) removeTargets(timing, lost)
  }
}

/** Where animations say which paragraphs of a text they are about. */
const rangesOf = (element: EditableElement, shapeId: string): readonly EditableElement[] =>
  descendantsOf(element)
    .filter((one) => one.local === "spTgt" && one.get("spid") === shapeId)
    .flatMap((target) => target.find("txEl", "pRg") ?? [])

function setRange(range: EditableElement, start: number, end: number): void {
  range.set("st", `${start}`)
  range.set("end", `${end}`)
}

/** What each click in a show sets off. */
const clicksOf = (timing: EditableElement): readonly EditableElement[] =>
  descendantsOf(timing)
    .filter(({ local, parent }) => local === "cTn" && parent?.local === "seq")
    .flatMap((sequence) => sequence.child("childTnLst")?.childrenNamed("par") ?? [])

/** Whether nothing else happens than something to that paragraph. */
function isFor(click: EditableElement, shapeId: string, paragraph: number): boolean {
  const targets = descendantsOf(click).filter((one) => one.get("spid") !== undefined)
  const ranges = rangesOf(click, shapeId)
  return (
    ranges.length > 0 &&
    ranges.length === targets.length &&
    ranges.every((range) => ["st", "end"].every((side) => range.get(side) === `${paragraph}`))
  )
}

/** The same once more for each of the paragraphs from `first` on. */
function addClicks(
  timing: EditableElement,
  click: EditableElement,
  shapeId: string,
  first: number,
  count: number
): void {
  const list = click.parent!
  const behind = list.elements[list.elements.indexOf(click) + 1] ?? null
  const numbered = descendantsOf(timing).filter(({ local }) => local === "cTn")
  let id = Math.max(0, ...numbered.map((node) => Number(node.get("id") ?? 0)))
  for (let paragraph = first; paragraph < first + count; paragraph += 1) {
    const copy = click.clone()
    for (const range of rangesOf(copy, shapeId)) setRange(range, paragraph, paragraph)
    for (const node of descendantsOf(copy)) {
      if (node.local === "cTn" && node.get("id") !== undefined) node.set("id", `${(id += 1)}`)
    }
    list.insert(copy, behind)
  }
}
