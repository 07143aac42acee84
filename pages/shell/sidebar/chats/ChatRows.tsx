import { useEffect, useRef, useState } from "react"
import type { ListChat } from "#shared/service/chat.ts"
import { SidebarListMotion } from "../rows/SidebarListMotion.tsx"
import { SidebarMenu } from "../rows/SidebarMenu.tsx"
import { SIDEBAR_VIEWPORT_SELECTOR } from "../sections/stuckHeaders.ts"
import { ChatRow } from "./ChatRow.tsx"

/** So many rows are drawn or left out together. */
const rowsInPart = 20
const rowHeightPx = 28
/** Parts are drawn this long before they come into view. */
const drawAheadPx = 600

export interface ChatRowsProps {
  readonly chats: readonly ListChat[]
  /** They stand below their project. */
  readonly isSubRow?: boolean
}

/** Rows of chats, however many there are: only those near the visible part are drawn. */
export function ChatRows({ chats, isSubRow = false }: ChatRowsProps) {
  const count = Math.ceil(chats.length / rowsInPart)
  return Array.from({ length: count }, (_, index) => (
    <ChatRowsPart
      // oxlint-disable-next-line react/no-array-index-key -- the parts are places, whatever stands there
      key={index}
      chats={chats.slice(index * rowsInPart, (index + 1) * rowsInPart)}
      isSubRow={isSubRow}
      // So that the End key finds the last row.
      isAlwaysDrawn={index === 0 || index === count - 1}
    />
  ))
}

interface ChatRowsPartProps extends Required<ChatRowsProps> {
  readonly isAlwaysDrawn: boolean
}

function ChatRowsPart({ chats, isSubRow, isAlwaysDrawn }: ChatRowsPartProps) {
  const box = useRef<HTMLDivElement>(null)
  const isNear = useIsNear(box, !isAlwaysDrawn)
  const isDrawn = isAlwaysDrawn || isNear
  return (
    <div ref={box} style={isDrawn ? undefined : { height: chats.length * rowHeightPx }}>
      {isDrawn && (
        <SidebarListMotion listKey="part">
          <SidebarMenu>
            {chats.map((chat) => (
              <ChatRow key={chat.id} chat={chat} isSubRow={isSubRow} />
            ))}
          </SidebarMenu>
        </SidebarListMotion>
      )}
    </div>
  )
}

function useIsNear(box: { readonly current: HTMLElement | null }, isAsked: boolean): boolean {
  const [isNear, setIsNear] = useState(false)
  useEffect(() => {
    const element = box.current
    if (!element || !isAsked) return undefined
    const observer = new IntersectionObserver(
      (changes) => {
        // Whoever scrolls on with the focus in a row wants to find it there again.
        const hasFocus = element.contains(document.activeElement)
        setIsNear((changes.at(-1)?.isIntersecting ?? false) || hasFocus)
      },
      {
        root: element.closest(SIDEBAR_VIEWPORT_SELECTOR),
        rootMargin: `${drawAheadPx}px 0px`
      }
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [box, isAsked])
  return isNear
}
