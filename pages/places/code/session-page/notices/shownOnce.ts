import { z } from "zod"
import { hashText } from "#shared/helpers/values/hashText.ts"

/** A toast that nobody needs to see twice. */
export interface ShowOnceToast {
  readonly key: string
  readonly show: () => void
}

/** Older ones are forgotten: their sessions have long gone on. */
const REMEMBERED = 300
const MarksSchema = z.array(z.number())

/** Shows those that this machine has not shown yet. Windows share what they have shown. */
export function showOnce(storageKey: string, toasts: readonly ShowOnceToast[]): void {
  if (toasts.length === 0) return
  const shown = new Set(readMarks(storageKey))
  // What a session said is nobody else's: only its hash stays on this machine.
  const news = toasts.filter(({ key }) => {
    const mark = hashText(key)
    return !shown.has(mark) && shown.add(mark)
  })
  if (news.length === 0) return
  try {
    localStorage.setItem(storageKey, JSON.stringify([...shown].slice(-REMEMBERED)))
  } catch {
    // Without room in the store it may be shown again.
  }
  for (const { show } of news) show()
}

function readMarks(storageKey: string): readonly number[] {
  try {
    return MarksSchema.parse(JSON.parse(localStorage.getItem(storageKey) ?? "[]"))
  } catch {
    return []
  }
}
