import { useRef } from "react"

/** What was picked in a row's menu. It waits for the focus to be back, which would miss a row that has gone. */
export function usePickedAction() {
  const picked = useRef<(() => void) | null>(null)
  return {
    onPick: (action: () => void): void => {
      picked.current = action
    },
    onMenuClosed: (): void => {
      picked.current?.()
      picked.current = null
    }
  }
}
