import { useState } from "react"

/** Whether the name of a row is being changed. Whoever ends that with a key finds the focus on the row. */
export function useRowRenaming() {
  const [isRenaming, setIsRenaming] = useState(false)
  const [isBackByKey, setIsBackByKey] = useState(false)
  return {
    isRenaming,
    isBackByKey,
    beginRenaming: (): void => setIsRenaming(true),
    endRenaming: (isByKey: boolean): void => {
      setIsRenaming(false)
      setIsBackByKey(isByKey)
    }
  }
}
