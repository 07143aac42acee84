/*
 * Simulates falling characters on a grid of cells and paints them on a canvas. One mutable state
 * object is shared by all functions: `initializeState` creates it, `updateState` and the resize
 * observer recompute the sizes derived from props and container, and the loop moves the drops and
 * then paints them. The derived values build on each other: the grid needs the cell size, and the
 * gradient needs the container size. Trails aren't stored anywhere; they are what remains of
 * earlier paintings on the canvas.
 */
import { getColorGradient, type ColorStop, type MatrixRainProps } from "./matrixRainProps.ts"

/**
 * `x` is a column and stays fixed, while `y` is the row and grows by one at each step.
 */
interface RainDrop {
  readonly x: number
  y: number
}

/** The rain on one canvas. Sizes are in pixels of the page, drops in cells. */
export interface MatrixRainState extends Pick<
  MatrixRainProps,
  | "gradientOrientation"
  | "font"
  | "spaceX"
  | "spaceY"
  | "density"
  | "delay"
  | "dryRate"
  | "fadeRate"
> {
  readonly canvas: HTMLCanvasElement
  readonly context: CanvasRenderingContext2D
  readonly rainDrops: Set<RainDrop>
  /** The frame that is asked for. */
  animationId: number
  containerWidth: number
  containerHeight: number
  scaleX: number
  scaleY: number
  gridCols: number
  gridRows: number
  cellWidth: number
  cellHeight: number
  resolutionX: number
  resolutionY: number
  colorGradient: readonly ColorStop[]
  foregroundStyle: CanvasGradient
  backgroundStyle: string
  alphabetArray: readonly string[]
}

/** None where the canvas cannot be drawn on. */
export function initializeState(
  props: MatrixRainProps,
  canvas: HTMLCanvasElement
): MatrixRainState | null {
  const context = canvas.getContext("2d")
  if (!context) return null
  // The zeros and empty lists are only there to complete the type; `updateState` replaces them
  // before the state is returned. The container size is real, because the grid is computed from
  // it.
  const state: MatrixRainState = {
    ...props,
    canvas,
    context,
    rainDrops: new Set(),
    animationId: 0,
    containerWidth: canvas.clientWidth,
    containerHeight: canvas.clientHeight,
    scaleX: 1,
    scaleY: 1,
    gridCols: 0,
    gridRows: 0,
    cellWidth: 0,
    cellHeight: 0,
    colorGradient: [],
    foregroundStyle: context.createLinearGradient(0, 0, 0, 0),
    backgroundStyle: props.backgroundColor,
    alphabetArray: []
  }
  updateState(props, state)
  return state
}

/**
 * Drops are kept, so the rain goes on under new props. The order counts: the gradient reads the
 * new `colorGradient`, and the grid divides by the new cell size.
 */
export function updateState(props: MatrixRainProps, state: MatrixRainState): void {
  const { alphabet, backgroundColor, ...rest } = props
  Object.assign(state, rest, {
    backgroundStyle: backgroundColor,
    alphabetArray: Array.from(alphabet),
    colorGradient: getColorGradient(props)
  })
  updateForegroundStyle(state)
  updateCellSize(state)
  updateGridSize(state)
  updateScale(state)
}

/** The returned function stops it. */
export function observeContainerResize(state: MatrixRainState): () => void {
  const observer = new ResizeObserver(([entry]) => {
    if (!entry) return
    state.containerWidth = entry.contentRect.width
    state.containerHeight = entry.contentRect.height
    // The gradient spans the container in fixed coordinates, so it has to be rebuilt. The cell
    // size depends only on font, alphabet and spacing and stays as it is.
    updateForegroundStyle(state)
    updateGridSize(state)
    updateScale(state)
  })
  observer.observe(state.canvas)
  return () => observer.disconnect()
}

/**
 * One frame of the display, and the next one after it. Steps keep to a grid of `delay`: those that a long
 * frame has missed are left out.
 */
export function updateAnimationLoop(
  state: MatrixRainState,
  time: number,
  nextUpdateTime: number
): void {
  if (time > nextUpdateTime) {
    updateRainDrops(state)
    animateNextFrame(state)
  }
  const { delay } = state
  // With a delay of 100, a step due at 1000 and a frame at 1250, this gives 1000 + 100 * 3 = 1300.
  // When the step is not yet due, the quotient rounds up to zero and the time stays the same.
  const nextTime = nextUpdateTime + delay * Math.ceil((time - nextUpdateTime) / delay)
  state.animationId = requestAnimationFrame((now) => updateAnimationLoop(state, now, nextTime))
}

export function updateRainDrops(state: MatrixRainState): void {
  const { rainDrops, density, dryRate, gridCols, gridRows } = state
  // On 20 by 10 cells a density of 0.05 aims at 10 drops. With 4 there, 6 are missing, and each of
  // them comes with a chance of 5%, so the rain fills up gradually. A negative result adds none.
  const missing = density * gridCols * gridRows - rainDrops.size
  for (let drop = 0; drop < missing; drop++) {
    // New drops start above the grid, since the loop below moves them to row 0 in the same step.
    if (Math.random() < density) rainDrops.add({ x: randomBelow(gridCols), y: -1 })
  }
  for (const drop of rainDrops) {
    drop.y++
    const isOutside = drop.x >= gridCols || drop.y >= gridRows
    // The chance is split over the rows: a `dryRate` of 0.4 on 10 rows gives 0.04 a step, so about
    // a third dry up before the bottom. Drops beyond the last column go too, as after the
    // container has become narrower. A Set allows deleting while it is iterated.
    if (isOutside || Math.random() < dryRate / gridRows) rainDrops.delete(drop)
  }
}

export function animateNextFrame(state: MatrixRainState): void {
  const { context, canvas, cellWidth, cellHeight, alphabetArray } = state
  // What was drawn before shows through, a little less at each step.
  context.globalAlpha = state.fadeRate
  // With a `fadeRate` of 0.15 each step leaves 85% of the old picture, about 20% after ten steps.
  // The rectangle is in canvas pixels and must be filled before the scale is set.
  context.fillStyle = state.backgroundStyle
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.globalAlpha = 1

  // From here on, coordinates are in page pixels, the unit of the cells and the gradient.
  context.scale(state.scaleX, state.scaleY)
  context.fillStyle = state.foregroundStyle
  context.font = state.font
  context.textAlign = "center"
  context.textBaseline = "middle"
  for (const { x, y } of state.rainDrops) {
    // The character is drawn by lot at each step, so a drop leaves different ones along its trail.
    // An empty alphabet gives an empty text.
    const character = alphabetArray[randomBelow(alphabetArray.length)] ?? ""
    // Adding a half aims at the middle of the cell, matching the centred alignment: column 2 with
    // cells 12 wide lands at 30.
    context.fillText(character, (x + 0.5) * cellWidth, (y + 0.5) * cellHeight)
  }
  // Without this the scales of successive steps would multiply.
  context.resetTransform()
}

/** Over the whole container: a character's colour tells where it is. */
export function updateForegroundStyle(state: MatrixRainState): void {
  const { context, containerWidth, containerHeight, gradientOrientation } = state
  state.foregroundStyle =
    gradientOrientation === "horizontal"
      ? context.createLinearGradient(0, 0, containerWidth, 0)
      : context.createLinearGradient(0, 0, 0, containerHeight)
  // Stops can't be taken off a canvas gradient, which is why a new one is made before they are
  // added.
  for (const { offset, color } of state.colorGradient) {
    state.foregroundStyle.addColorStop(offset, color)
  }
}

function updateCellSize(state: MatrixRainState): void {
  const { context, alphabetArray, font, spaceX, spaceY } = state
  // Measuring uses the context's current font, so it has to be set first.
  context.font = font
  // The widest character decides, so that none outgrows its column. The 1 keeps a usable width
  // when the alphabet is empty.
  const widest = Math.max(1, ...alphabetArray.map((text) => context.measureText(text).width))
  const { fontBoundingBoxAscent, fontBoundingBoxDescent } = context.measureText("0")
  state.cellWidth = widest + spaceX
  state.cellHeight = fontBoundingBoxAscent + fontBoundingBoxDescent + spaceY
}

/**
 * Rounding up covers the edge with a partly visible cell: a height of 100 with cells of 24 gives 5
 * rows.
 */
function updateGridSize(state: MatrixRainState): void {
  state.gridCols = Math.ceil(state.containerWidth / state.cellWidth)
  state.gridRows = Math.ceil(state.containerHeight / state.cellHeight)
}

function updateScale(state: MatrixRainState): void {
  const { canvas } = state
  state.scaleX = state.resolutionX
  state.scaleY = state.resolutionY
  const width = Math.round(state.containerWidth * state.resolutionX)
  const height = Math.round(state.containerHeight * state.resolutionY)
  // Even setting the same size would wipe the trails, so an unchanged canvas is left alone.
  if (canvas.width === width && canvas.height === height) return
  // Setting its size empties the canvas.
  Object.assign(canvas, { width, height })
  // Paints the full background at once; otherwise it would build up only through the faint layers
  // of later steps.
  state.context.fillStyle = state.backgroundStyle
  state.context.fillRect(0, 0, canvas.width, canvas.height)
}

/**
 * A whole number from 0 up to, but not including, `bound`; a bound of 0 gives 0.
 */
const randomBelow = (bound: number): number => Math.floor(Math.random() * bound)
