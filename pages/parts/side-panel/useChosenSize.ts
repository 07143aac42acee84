import { useState } from "react"
import { getLocalStorage } from "../../base/stored/index.ts"

const SIZE_KEY = "oska-side-panel-size"

/** In percent of the room, as people chose it last for any panel beside a chat. Null until they do. */
export function useChosenSize(): readonly [number | null, (size: number) => void] {
  const [size, setSize] = useState(() => Number(getLocalStorage()?.getItem(SIZE_KEY)) || null)
  const choose = (next: number): void => {
    setSize(next)
    try {
      getLocalStorage()?.setItem(SIZE_KEY, String(next))
    } catch {
      // It holds until the panel is closed.
    }
  }
  return [size, choose]
}
