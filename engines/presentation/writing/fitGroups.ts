import type { EditableElement } from "../../office-files/index.ts"
import { drawingsIn } from "./locate.ts"

interface Box {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

/**
 * A group reaches as far as its children. After one of them has changed its place, that group and those around
 * it do so again. Nothing moves by that: each group shows another piece of the same space.
 */
export function fitGroups(group: EditableElement | null): void {
  for (let one = group; one?.local === "grpSp"; one = one.parent) if (!fitGroup(one)) return
}

/** Takes a drawing out of its place. A group goes with the last thing in it. */
export function removeDrawing(drawing: EditableElement): void {
  const { parent } = drawing
  drawing.remove()
  if (parent?.local === "grpSp" && drawingsIn(parent).length === 0) removeDrawing(parent)
  else fitGroups(parent)
}

/** False where it stays as it is. */
function fitGroup(group: EditableElement): boolean {
  const transform = group.find("grpSpPr", "xfrm")
  const box = boxAround(drawingsIn(group))
  const [offset, extent, space, size] = ["off", "ext", "chOff", "chExt"].map((local) =>
    transform?.child(local)
  )
  if (!transform || !offset || !extent || !space || !size || isTurned(transform)) return false
  if (!box) return false
  const { left, top } = box
  const [width, height] = [box.right - left, box.bottom - top]
  const scaleX = numberOf(extent, "cx") / numberOf(size, "cx")
  const scaleY = numberOf(extent, "cy") / numberOf(size, "cy")
  // Of a group without an extent nobody knows how large its space is shown.
  if (!(scaleX > 0 && scaleY > 0 && width > 0 && height > 0)) return false
  if (!Number.isFinite(scaleX + scaleY)) return false
  write(offset, {
    x: numberOf(offset, "x") + (left - numberOf(space, "x")) * scaleX,
    y: numberOf(offset, "y") + (top - numberOf(space, "y")) * scaleY
  })
  write(extent, { cx: width * scaleX, cy: height * scaleY })
  write(space, { x: left, y: top })
  write(size, { cx: width, cy: height })
  return true
}

/** Whether a group shows its children elsewhere than their own frames say, or otherwise. */
export function hasOwnSpace(group: EditableElement): boolean {
  const transform = group.find("grpSpPr", "xfrm")
  const isShared = (frame: string, space: string, names: readonly string[]): boolean =>
    names.every((name) => transform?.child(frame)?.get(name) === transform?.child(space)?.get(name))
  return (
    !transform ||
    isTurned(transform) ||
    !isShared("off", "chOff", ["x", "y"]) ||
    !isShared("ext", "chExt", ["cx", "cy"])
  )
}

/** Undefined for none, and as soon as one of them has no place that is known here. */
export function boxAround(drawings: readonly EditableElement[]): Box | undefined {
  const boxes = drawings.map(boxOf)
  if (boxes.length === 0 || !boxes.every((box) => box !== undefined)) return undefined
  return {
    left: Math.min(...boxes.map((box) => box.left)),
    top: Math.min(...boxes.map((box) => box.top)),
    right: Math.max(...boxes.map((box) => box.right)),
    bottom: Math.max(...boxes.map((box) => box.bottom))
  }
}

/** In the space of its group; undefined for what has no place that is known here. */
function boxOf(drawing: EditableElement): Box | undefined {
  const transform =
    drawing.child("xfrm") ??
    drawing.elements.find(({ local }) => /^(?:sp|grpSp)Pr$/.test(local))?.child("xfrm")
  const [offset, extent] = [transform?.child("off"), transform?.child("ext")]
  if (!transform || !offset || !extent) return undefined
  const [width, height] = [numberOf(extent, "cx"), numberOf(extent, "cy")]
  const angle = (numberOf(transform, "rot") / 60_000 / 180) * Math.PI
  const [cos, sin] = [Math.abs(Math.cos(angle)), Math.abs(Math.sin(angle))]
  const halfWidth = (width * cos + height * sin) / 2
  const halfHeight = (width * sin + height * cos) / 2
  const centre = { x: numberOf(offset, "x") + width / 2, y: numberOf(offset, "y") + height / 2 }
  return {
    left: centre.x - halfWidth,
    top: centre.y - halfHeight,
    right: centre.x + halfWidth,
    bottom: centre.y + halfHeight
  }
}

/** Its frame turns about its centre, which would be another one. */
const isTurned = (transform: EditableElement): boolean =>
  ["rot", "flipH", "flipV"].some((name) => !/^(?:0|false)?$/.test(transform.get(name) ?? ""))

const numberOf = (element: EditableElement, name: string): number => Number(element.get(name) ?? 0)

function write(element: EditableElement, values: Readonly<Record<string, number>>): void {
  for (const [name, value] of Object.entries(values)) element.set(name, `${Math.round(value)}`)
}
