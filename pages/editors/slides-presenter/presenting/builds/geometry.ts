import type { SlideBuild } from "#engines/presentation/index.ts"
import { type AnimatedState, isTransformed } from "./AnimatedState.ts"
import type { Point } from "./motionPath.ts"

export interface Geometry {
  /** Around all that moves with the element, in its own space. */
  readonly box: DOMRect
  readonly toSlide: DOMMatrix
  /** The element's own transform, which one in CSS would replace. */
  readonly base: string
  /** As drawn. */
  readonly opacity: number
  readonly slideWidth: number
  readonly slideHeight: number
}

/** Elements flatter than this can't be turned back into their own space. */
const MIN_DETERMINANT = 1e-9

/** Where the elements of one build stand as drawn. They turn and grow about one centre. Null if it can't be told. */
export function measureTarget(
  root: SVGSVGElement,
  elements: readonly SVGGraphicsElement[]
): ReadonlyMap<SVGGraphicsElement, Geometry> | null {
  const { width, height } = root.viewBox.baseVal
  const fromScreen = root.getScreenCTM()
  if (width <= 0 || !fromScreen) return null
  const transforms = elements.map(({ style }) => style.transform)
  for (const { style } of elements) style.transform = ""
  try {
    const toRoot = DOMMatrix.fromMatrix(fromScreen).inverse()
    const spaces = elements.map((element) => {
      const toScreen = element.getScreenCTM()
      return toScreen && toRoot.multiply(DOMMatrix.fromMatrix(toScreen))
    })
    if (!spaces.every((space) => space && Math.abs(determinant(space)) > MIN_DETERMINANT))
      return null
    const boxes = elements.map((element, index) =>
      transformBox(spaces[index]!, DOMRect.fromRect(element.getBBox()))
    )
    const whole = joinBoxes(boxes)
    return new Map(
      elements.map((element, index) => {
        const toSlide = spaces[index]!
        const own = element.transform.baseVal.consolidate()?.matrix
        const geometry = {
          box: transformBox(toSlide.inverse(), whole),
          toSlide,
          base: own ? DOMMatrix.fromMatrix(own).toString() : "",
          opacity: Number(element.getAttribute("opacity") ?? 1),
          slideWidth: width,
          slideHeight: height
        }
        return [element, geometry]
      })
    )
  } finally {
    for (const [index, { style }] of elements.entries()) style.transform = transforms[index]!
  }
}

const determinant = ({ a, b, c, d }: DOMMatrix): number => a * d - b * c

/** The box around a box in another space. */
export function transformBox(matrix: DOMMatrix, box: DOMRectReadOnly): DOMRect {
  const corners = [
    [box.left, box.top],
    [box.right, box.top],
    [box.right, box.bottom],
    [box.left, box.bottom]
  ].map(([x, y]) => matrix.transformPoint({ x: x!, y: y! }))
  const left = Math.min(...corners.map(({ x }) => x))
  const top = Math.min(...corners.map(({ y }) => y))
  const right = Math.max(...corners.map(({ x }) => x))
  const bottom = Math.max(...corners.map(({ y }) => y))
  return new DOMRect(left, top, right - left, bottom - top)
}

function joinBoxes(boxes: readonly DOMRect[]): DOMRect {
  const left = Math.min(...boxes.map((box) => box.left))
  const top = Math.min(...boxes.map((box) => box.top))
  const right = Math.max(...boxes.map((box) => box.right))
  const bottom = Math.max(...boxes.map((box) => box.bottom))
  return new DOMRect(left, top, right - left, bottom - top)
}

type FlyEdge = Extract<SlideBuild["effect"], { readonly kind: "fly" }>["edge"]

/** From an element's place to just outside the slide, in slide units. */
export function flyDistance(edge: FlyEdge, geometry: Geometry): Point {
  const { toSlide, slideWidth, slideHeight } = geometry
  const box = transformBox(toSlide, geometry.box)
  return {
    x: edge.endsWith("left") ? -box.right : edge.endsWith("right") ? slideWidth - box.left : 0,
    y: edge.startsWith("top") ? -box.bottom : edge.startsWith("bottom") ? slideHeight - box.top : 0
  }
}

/** The transform of an element in a state. */
export function turned(geometry: Geometry, state: AnimatedState): string {
  const { box, toSlide, base, slideWidth, slideHeight } = geometry
  const { a, b, c, d } = toSlide
  const moved = new DOMMatrix([a, b, c, d, 0, 0])
    .inverse()
    .transformPoint({ x: state.x * slideWidth, y: state.y * slideHeight })
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
  // In a mirror, clockwise is the other way round.
  const angle = state.rotation * Math.sign(determinant(toSlide))
  return [
    base,
    `translate(${px(moved.x)}, ${px(moved.y)})`,
    `translate(${px(x)}, ${px(y)})`,
    `rotate(${round(angle)}deg)`,
    `scale(${awayFromZero(state.scaleX)}, ${awayFromZero(state.scaleY)})`,
    `translate(${px(-x)}, ${px(-y)})`
  ]
    .join(" ")
    .trim()
}

/** What an element's style says of a state. Without a geometry it stays in its place. */
export const styleOf = (state: AnimatedState, geometry: Geometry | undefined) => ({
  visibility: state.visible === false ? "hidden" : "",
  opacity: state.opacity === 1 ? "" : String(round(state.opacity * (geometry?.opacity ?? 1))),
  transform: geometry && isTransformed(state) ? turned(geometry, state) : ""
})

const round = (value: number): number => Math.round(value * 10_000) / 10_000
const px = (value: number): string => `${round(value)}px`
const awayFromZero = (scale: number): number => (Math.abs(scale) < 0.0001 ? 0.0001 : round(scale))
