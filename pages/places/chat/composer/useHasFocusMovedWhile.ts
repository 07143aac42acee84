import { useEffect, useState } from "react"

/** Whether anything has taken the focus since `isActive` became true. */
export function useHasFocusMovedWhile(isActive: boolean): boolean {
  const [hasMoved, setHasMoved] = useState(false)
  useEffect(() => {
    if (!isActive) return undefined
    const note = () => setHasMoved(true)
    document.addEventListener("focusin", note)
    return () => {
      document.removeEventListener("focusin", note)
      setHasMoved(false)
    }
  }, [isActive])
  return hasMoved
}
