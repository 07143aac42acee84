/*
 * Measures and draws the head of a participant, either as a line sign over its name or as a shape
 * around it. The kind decides which: those in `signs` get a sign, the others a shape. Layout and
 * drawing both go through `fitHead`, so the room kept for a head is the room it fills.
 */
import { findShape } from "../../shapes/shapes.ts"
import { escapeXml } from "../../svg/escapeXml.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLabel } from "../../svg/renderLabel.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import type { Participant, ParticipantKind } from "./SequenceDiagram.ts"

/** Signs over the name, around a middle. */
const signs: Readonly<Partial<Record<ParticipantKind, string>>> = {
  actor: "M0-16a5 5 0 1 0 .01 0ZM0-6V6M-9-2H9M0 6L-7 16M0 6L7 16",
  boundary: "M3-12a12 12 0 1 0 .01 0ZM-17-9V9M-17 0H-9",
  control: "M0-10a12 12 0 1 0 .01 0ZM0-10L5-15M0-10L5-6",
  entity: "M0-12a12 12 0 1 0 .01 0ZM-12 13H12"
}
/**
 * The signs reach at most 16 up and down from their middle, so they fit in with 1 to spare on both
 * sides.
 */
const signHeight = 34

const shapeOf = ({ kind }: Participant) =>
  findShape({ database: "cyl", collections: "st-rect", queue: "h-cyl" }[kind as string] ?? "rect")

export function fitHead(participant: Participant, label: MeasuredLabel) {
  return participant.kind in signs
    ? { width: label.width + 16, height: signHeight + label.height + 4 }
    : shapeOf(participant).fit(label)
}

/** The head of a participant's line, standing on `bottom`. */
export function renderHead(
  participant: Participant,
  label: MeasuredLabel,
  x: number,
  bottom: number
): string {
  const { width, height } = fitHead(participant, label)
  const sign = signs[participant.kind]
  const look = 'fill="var(--_n)" stroke="var(--_l)"'
  const open = `<g class="tavrin-participant" data-id="${escapeXml(participant.id)}">`
  if (sign) {
    // For a label 18 high the head is 34 + 18 + 4 = 56 high. With `bottom` at 100 the sign's
    // middle is at 61 and the label's at 91.
    const place = `translate(${n(x)} ${n(bottom - height + signHeight / 2)})`
    const text = renderLabel(label, x, bottom - label.height / 2)
    return `${open}<path transform="${place}" ${look} stroke-width="1.25" d="${sign}"/>${text}</g>`
  }
  const shape = shapeOf(participant)
  const paths = shape.draw(width, height).map((path) => `<path d="${path}"/>`)
  const place = `translate(${n(x - width / 2)} ${n(bottom - height)})`
  const shift = shape.textShift?.({ width, height }) ?? 0
  const text = renderLabel(label, x, bottom - height / 2 + shift)
  return `${open}<g transform="${place}" ${look}>${paths.join("")}</g>${text}</g>`
}
