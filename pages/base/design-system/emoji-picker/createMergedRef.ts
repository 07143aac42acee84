import type { Ref, RefCallback } from "react"

/** One reference for two who want to know an element: the picker, and whoever uses it. */
export function createMergedRef<Node extends Element>(
  consumerRef: Ref<Node> | undefined,
  register: ((element: Node | null) => void) | undefined
): RefCallback<Node> {
  return (element) => {
    register?.(element)
    const cleanUp = typeof consumerRef === "function" ? consumerRef(element) : undefined
    if (typeof consumerRef === "object" && consumerRef) consumerRef.current = element
    return () => {
      register?.(null)
      if (cleanUp) cleanUp()
      else if (typeof consumerRef === "function") consumerRef(null)
      else if (consumerRef) consumerRef.current = null
    }
  }
}
