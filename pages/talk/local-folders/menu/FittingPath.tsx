import { useMemo, useState } from "react"
import { useReferenceWidth } from "../../../base/design-system/index.ts"
import { shortenPath } from "./shortenPath.ts"

/** A path on one line, without names in its middle where it has no room for them. */
export function FittingPath({ path }: { readonly path: string }) {
  const [line, setLine] = useState<HTMLElement | null>(null)
  const width = useReferenceWidth(line)
  const shown = useMemo(() => {
    if (!line || width === null) return path
    const measure = measureIn(line)
    return shortenPath(path, (text) => measure(text) <= width)
  }, [line, path, width])
  return (
    <bdi
      ref={setLine}
      dir="ltr"
      title={path}
      className="block [text-align:-webkit-match-parent] truncate text-ui-xs text-subtle"
    >
      {shown}
    </bdi>
  )
}

/** Gives how wide a text is in the letters of an element, in pixels. */
function measureIn(element: Element): (text: string) => number {
  const pen = document.createElement("canvas").getContext("2d")!
  pen.font = getComputedStyle(element).font
  return (text) => pen.measureText(text).width
}
