/** On what changes the look of the open text: it stays open while the focus is in there. */
export const textTools = { "data-text-tools": "" } as const

export const isTextTool = (target: EventTarget | null): boolean =>
  target instanceof Element && target.closest("[data-text-tools]") !== null

/** Back to the open text, or to what is selected. */
export const focusSlide = (): void => focusInStage(":is(textarea, [role=application])")

/** From the open text to what is selected. */
export const focusSelection = (): void => focusInStage("[role=application]")

const focusInStage = (selector: string): void =>
  document
    .querySelector<HTMLElement>(`[data-slide-stage] ${selector}`)
    ?.focus({ preventScroll: true })
