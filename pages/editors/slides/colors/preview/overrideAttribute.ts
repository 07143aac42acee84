/** Takes back what was set. Does nothing where somebody has set something newer since. */
export type Undo = () => void

/** Sets an attribute to what follows from its present value. */
export function overrideAttribute(
  element: Element | null | undefined,
  name: string,
  value: (current: string | null) => string
): readonly Undo[] {
  if (!element) return []
  const before = element.getAttribute(name)
  const set = value(before)
  element.setAttribute(name, set)
  return [
    () => {
      if (element.getAttribute(name) !== set) return
      if (before === null) element.removeAttribute(name)
      else element.setAttribute(name, before)
    }
  ]
}
