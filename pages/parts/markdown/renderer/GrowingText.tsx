import { useLayoutEffect, useRef, useState } from "react"

export interface GrowingTextProps {
  readonly children: string
}

/**
 * A text that may go on. React would replace all of it each time, and the browser then drops what is
 * selected in it; here only what is new is written.
 */
export function GrowingText({ children: text }: GrowingTextProps) {
  const place = useRef<HTMLSpanElement>(null)
  const written = useRef(text)
  // React never touches the text again.
  const [first] = useState(text)
  useLayoutEffect(() => {
    const before = written.current
    if (text === before) return
    written.current = text
    const node = place.current?.firstChild
    if (!(node instanceof Text)) place.current?.replaceChildren(text)
    else if (text.startsWith(before)) node.appendData(text.slice(before.length))
    else {
      const start = countSharedStart(before, text)
      node.replaceData(start, before.length - start, text.slice(start))
    }
  }, [text])
  return <span ref={place}>{first}</span>
}

function countSharedStart(before: string, after: string): number {
  const end = Math.min(before.length, after.length)
  let index = 0
  while (index < end && before[index] === after[index]) index++
  return index
}
