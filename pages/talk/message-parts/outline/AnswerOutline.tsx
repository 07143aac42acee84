/*
 * Builds a list of buttons from the headings that the rendered answer has in the DOM. An element
 * that is always rendered marks the place: from it the enclosing article is found after mounting,
 * its headings are read once into state, and a second render shows them if there are enough. A
 * click scrolls to the heading's element.
 */
import { useLayoutEffect, useRef, useState } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useChatShellStopFollowing } from "../../scroll/index.ts"

/** Fewer need no way to them. */
const fewestHeadings = 2

interface Heading {
  readonly element: HTMLElement
  readonly text: string
  /** 0 for the highest ones of the answer. */
  readonly depth: number
}

/** The headings of a finished answer, in the margin of a very wide page. They stay while it is read. */
export function AnswerOutline() {
  const t = useTranslations("Chat.message")
  const stopFollowing = useChatShellStopFollowing()
  const place = useRef<HTMLDivElement>(null)
  const [headings, setHeadings] = useState<readonly Heading[]>([])
  // As a layout effect this runs before the browser paints, so the list doesn't pop in later. With
  // no dependencies it runs on mount only, and headings added afterwards are not picked up.
  useLayoutEffect(() => setHeadings(findHeadings(place.current!.closest("article"))), [])
  return (
    <div
      ref={place}
      className="absolute inset-y-0 end-[calc(100%+130px)] hidden w-48 select-none @min-[1700px]/page:block"
    >
      {headings.length >= fewestHeadings && (
        <nav
          aria-label={t("outline")}
          className="sticky top-4 flex flex-col gap-2.5 pt-1 text-ui-sm"
        >
          <span aria-hidden className="font-medium">
            {t("outline")}
          </span>
          {headings.map(({ element, text, depth }, index) => (
            <button
              // Two may have one text.
              // oxlint-disable-next-line react/no-array-index-key
              key={index}
              type="button"
              onClick={() => {
                // Following is stopped first, so that it doesn't compete with the jump to the
                // heading.
                stopFollowing()
                element.scrollIntoView({ block: "start" })
              }}
              style={{ paddingInlineStart: 12 * depth }}
              className="max-w-full self-start truncate text-muted transition-colors hover:text-default"
            >
              {text}
            </button>
          ))}
        </nav>
      )}
    </div>
  )
}

/**
 * Only headings within answer parts count, in document order. No article gives an empty list.
 */
function findHeadings(message: Element | null): readonly Heading[] {
  const selector = '[data-message-part-type="answer"] :is(h1, h2, h3, h4)'
  const found = [...(message?.querySelectorAll<HTMLElement>(selector) ?? [])]
  const levels = found.map(({ tagName }) => Number(tagName.slice(1)))
  // With no headings this is Infinity, which does no harm as there is then nothing to map. Levels
  // h2, h3, h2 have 2 as the highest and give depths 0, 1, 0, so the middle one is indented by 12
  // pixels.
  const highest = Math.min(...levels)
  return found.map((element, index) => ({
    element,
    text: element.textContent.trim(),
    depth: levels[index]! - highest
  }))
}
