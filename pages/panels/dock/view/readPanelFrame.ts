/** A place in the dock, in pixels from its upper left corner. */
export interface Box {
  readonly left: number
  readonly top: number
  readonly width: number
  readonly height: number
}

export interface PanelFrame {
  readonly container: HTMLElement
  /** The panes with their strips. */
  readonly layout: HTMLElement
  /** What the tabs show, each over the place of its group. */
  readonly surfaces: readonly HTMLElement[]
  /** Measures now. */
  readonly boxOf: (element: Element) => Box
}

export function readPanelFrame(container: HTMLElement | null): PanelFrame | null {
  const layout = container?.querySelector<HTMLElement>(":scope > [data-panel-layout]")
  if (!container || !layout) return null
  return {
    container,
    layout,
    surfaces: [...container.querySelectorAll<HTMLElement>(":scope > [data-panel-content]")],
    boxOf(element) {
      const origin = container.getBoundingClientRect()
      const { left, top, width, height } = element.getBoundingClientRect()
      return { left: left - origin.left, top: top - origin.top, width, height }
    }
  }
}

/** How thick the line between two panes is, and how high a group's strip. */
export function measureLayout({ layout, boxOf }: Pick<PanelFrame, "layout" | "boxOf">) {
  const line = layout.querySelector("[data-resize-handle]")
  const { width, height } = line ? boxOf(line) : { width: 0, height: 0 }
  return {
    handle: Math.min(width, height),
    header(group: Element): number {
      const slot = group.querySelector("[data-panel-slot]")
      return slot ? boxOf(slot).top - boxOf(group).top : 0
    }
  }
}

/** What two boxes have in common. */
export function intersect(a: Box, b: Box): Box | null {
  const left = Math.max(a.left, b.left)
  const top = Math.max(a.top, b.top)
  const width = Math.min(a.left + a.width, b.left + b.width) - left
  const height = Math.min(a.top + a.height, b.top + b.height) - top
  return width > 0 && height > 0 ? { left, top, width, height } : null
}
