/** On what changes the look of the open text: it stays open while the focus is in there. */
export const textTools = { "data-text-tools": "" } as const

export const isTextTool = (target: EventTarget | null): boolean =>
  target instanceof Element && target.closest("[data-text-tools]") !== null

/** Back to the open text, or to what is selected. */
export function focusSlide(): void {
  const place = "[data-slide-stage] :is(textarea, [role=application])"
  document.querySelector<HTMLElement>(place)?.focus({ preventScroll: true })
}
