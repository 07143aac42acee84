import { useLayoutEffect } from "react"

/** How many components want each mark. */
const wishes = new Map<string, number>()

/**
 * Sets an attribute on the page's root while `isSet`. A style that depends on something far away asks for
 * it; with `:root:has()` the browser would look through the page after each of its changes.
 */
export function useRootMark(name: `data-${string}`, isSet: boolean): void {
  useLayoutEffect(() => {
    if (!isSet) return undefined
    const wish = (change: 1 | -1): void => {
      const count = (wishes.get(name) ?? 0) + change
      wishes.set(name, count)
      document.documentElement.toggleAttribute(name, count > 0)
    }
    wish(1)
    return () => wish(-1)
  }, [name, isSet])
}
