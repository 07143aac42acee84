import { useEffect, useRef, useState } from "react"
import { useLocale } from "../../../base/i18n/index.ts"
import { readSpokenText } from "./readSpokenText.ts"
import { takeFinishedSentences } from "./takeFinishedSentences.ts"

/** Often enough to follow, seldom enough to cost nothing. */
const LISTEN_EVERY_MS = 1000

/** Screen readers have taken it up by then. It would only be found twice when somebody searches. */
const FORGET_AFTER_MS = 3000

interface Sentence {
  /** In the whole answer. */
  readonly place: number
  readonly text: string
}

/**
 * Reads a growing answer out to those who hear it, each sentence once and when it is finished. The
 * answer itself is no live region: it would be read again from the start with every word. Nothing is
 * read of answers that were there already.
 */
export function SpokenAnswer({ isActive }: { readonly isActive: boolean }) {
  const [isHeard, setIsHeard] = useState(isActive)
  if (isActive && !isHeard) setIsHeard(true)
  return isHeard && <Reader isDone={!isActive} />
}

function Reader({ isDone }: { readonly isDone: boolean }) {
  const region = useRef<HTMLDivElement>(null)
  const spokenCount = useRef(0)
  const [sentences, setSentences] = useState<readonly Sentence[]>([])
  const locale = useLocale()

  useEffect(() => {
    const listen = () => {
      const message = region.current?.closest("article")
      if (!message) return
      const text = readSpokenText(message)
      // Another version begins in the place of the one before.
      if (!text.trim()) spokenCount.current = 0
      const finished = takeFinishedSentences(text, locale, isDone)
      const first = spokenCount.current
      if (finished.length <= first) return
      spokenCount.current = finished.length
      setSentences(finished.slice(first).map((text, index) => ({ place: first + index, text })))
    }
    listen()
    if (isDone) return undefined
    const timer = setInterval(listen, LISTEN_EVERY_MS)
    return () => clearInterval(timer)
  }, [isDone, locale])

  useEffect(() => {
    if (sentences.length === 0) return undefined
    const timer = setTimeout(() => setSentences([]), FORGET_AFTER_MS)
    return () => clearTimeout(timer)
  }, [sentences])

  return (
    <div ref={region} role="log" className="sr-only select-none">
      {sentences.map(({ place, text }) => (
        <p key={place}>{text}</p>
      ))}
    </div>
  )
}
