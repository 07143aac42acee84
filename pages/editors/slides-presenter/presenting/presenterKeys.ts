/*
 * Maps the name of a pressed key to a command for the show, without changing any state; slides
 * count from 0, so with 5 of them End goes to 4.
 */
import type { PresenterCommand } from "./presenterState.ts"

/** Null for keys that say nothing to a show. */
export function commandOfKey(key: string, slideCount: number): PresenterCommand | null {
  switch (key) {
    case "ArrowRight":
    case "ArrowDown":
    case " ":
    case "PageDown":
      return { kind: "next", trigger: "key" }
    case "ArrowLeft":
    case "ArrowUp":
    case "PageUp":
      return { kind: "previous" }
    case "Home":
      return { kind: "goTo", index: 0 }
    case "End":
      return { kind: "goTo", index: slideCount - 1 }
    default:
      return null
  }
}
