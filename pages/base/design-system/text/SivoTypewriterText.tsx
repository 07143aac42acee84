import { useEffect, useState, type ComponentProps } from "react"
import { runFrames } from "../kit/runFrames.ts"

const MS_PER_CHARACTER = 12
/** A long text must not keep its reader waiting. */
const LONGEST_WRITING_MS = 1200

export interface SivoTypewriterTextProps extends Omit<ComponentProps<"span">, "children"> {
  readonly text: string
}

/**
 * A text that writes itself out. When it changes, what it has in common with the old one stays. What is
 * still to come has its place already, and is there for screen readers.
 */
export function SivoTypewriterText({ text, ...spanProps }: SivoTypewriterTextProps) {
  const writtenLength = useWrittenLength(text)
  return (
    <span dir="auto" {...spanProps}>
      {text.slice(0, writtenLength)}
      {writtenLength < text.length && (
        <span className="opacity-0">{text.slice(writtenLength)}</span>
      )}
    </span>
  )
}

function useWrittenLength(text: string): number {
  const [written, setWritten] = useState({ text, start: 0, length: 0 })
  if (written.text !== text) {
    const start = Math.min(written.length, countCommonCharacters(written.text, text))
    setWritten({ text, start, length: start })
  }
  const { start } = written
  useEffect(() => {
    const left = text.length - start
    return runFrames(Math.min(LONGEST_WRITING_MS, left * MS_PER_CHARACTER), (fraction) => {
      const length = findCharacterStart(text, start + Math.floor(left * fraction))
      setWritten((last) => (last.length === length ? last : { ...last, length }))
    })
  }, [text, start])
  return written.length
}

function countCommonCharacters(a: string, b: string): number {
  let length = 0
  while (length < a.length && a[length] === b[length]) length++
  return findCharacterStart(b, length)
}

const segmenter = new Intl.Segmenter()

/** So that no emoji is cut in two. */
const findCharacterStart = (text: string, index: number): number =>
  segmenter.segment(text).containing(index)?.index ?? text.length
