export interface Span {
  readonly start: number
  readonly end: number
}

/** Rows or columns that don't scroll: as many as `count` say, before the first one that does. */
export interface FrozenPart {
  readonly count: number
  readonly scrollStart: number
}

interface AxisOptions {
  readonly frozen: FrozenPart
  /** Of a row or column, at 100 %. */
  readonly getSpan: (index: number) => Span | null
  /** Where the scrolling pane lies. */
  readonly main: Span
  readonly scale: number
  readonly scroll: number
}

/** How places of a sheet become places on the screen, in one direction. */
export interface AxisLayout extends Pick<AxisOptions, "main" | "scale" | "scroll"> {
  /** From here on, rows and columns scroll. */
  readonly frozenBefore: number
  readonly frozenSpan: Span
  /** Where the frozen pane begins. */
  readonly origin: number
}

export function createAxisLayout({
  frozen: { count, scrollStart },
  getSpan,
  main,
  scale,
  scroll
}: AxisOptions): AxisLayout {
  const first = count > 0 ? getSpan(scrollStart - count) : null
  const last = count > 0 ? getSpan(scrollStart - 1) : null
  const frozenSpan = first && last ? { start: first.start, end: last.end } : { start: 0, end: 0 }
  return {
    frozenBefore: first && last ? scrollStart : 0,
    frozenSpan,
    main,
    origin: main.start - (frozenSpan.end - frozenSpan.start) * scale,
    scale,
    scroll
  }
}

/** Where a span lies on the screen, and the panes that it may be seen in. */
export function placeOnAxis(
  { frozenBefore, frozenSpan, main, origin, scale, scroll }: AxisLayout,
  { startIndex, start, end }: Span & { readonly startIndex: number }
): { readonly box: Span; readonly clip: Span } {
  const toScrolled = (position: number): number => origin + (position - scroll) * scale
  const toFrozen = (position: number): number => origin + (position - frozenSpan.start) * scale
  if (startIndex >= frozenBefore) {
    return { box: { start: toScrolled(start), end: toScrolled(end) }, clip: main }
  }
  if (end <= frozenSpan.end) {
    return {
      box: { start: toFrozen(start), end: toFrozen(end) },
      clip: { start: origin, end: main.start }
    }
  }
  return {
    box: { start: toFrozen(start), end: Math.max(main.start, toScrolled(end)) },
    clip: { start: origin, end: main.end }
  }
}
