import { useState } from "react"
import {
  cancelStep,
  changeText,
  redo,
  startHistory,
  undo,
  type TextHistory
} from "./textHistory.ts"

/** Changes a text that has another owner, and takes the changes back. */
export function useTextHistory(text: string, onChange: (text: string) => void) {
  const [last, setLast] = useState(() => startHistory(text))
  // Somebody else has changed the text: the steps belong to another one.
  const history = last.text === text ? last : startHistory(text)
  if (history !== last) setLast(history)

  const become = (next: TextHistory) => {
    setLast(next)
    if (next.text !== text) onChange(next.text)
  }
  return {
    origin: history.origin,
    change: (changed: string, step: object = {}) => become(changeText(history, changed, step)),
    cancel: (step: object) => become(cancelStep(history, step)),
    undo: () => become(undo(history)),
    redo: () => become(redo(history))
  }
}
