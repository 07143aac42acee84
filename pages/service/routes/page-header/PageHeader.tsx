import { createContext, useContext, useMemo, useState, type ReactNode } from "react"
import { createPortal } from "react-dom"
import { PageTopBarPlaceContext } from "../../../base/design-system/index.ts"

interface HeaderPlace {
  /** Null as long as the window has no title bar. */
  readonly place: HTMLElement | null
  readonly setPlace: (place: HTMLElement | null) => void
}

const HeaderPlaceContext = createContext<HeaderPlace>({ place: null, setPlace: () => {} })

/** Stands around the title bar and the pages. */
export function PageHeaderProvider({ children }: { readonly children: ReactNode }) {
  const [place, setPlace] = useState<HTMLElement | null>(null)
  const value = useMemo(() => ({ place, setPlace }), [place])
  return (
    <HeaderPlaceContext value={value}>
      <PageTopBarPlaceContext value={place}>{children}</PageTopBarPlaceContext>
    </HeaderPlaceContext>
  )
}

/** The part of the title bar over the page. */
export function PageHeaderPlace() {
  return (
    <div
      ref={useContext(HeaderPlaceContext).setPlace}
      className="flex h-titlebar min-w-0 items-center pe-2 ltr:me-(--desktop-window-controls-width)"
    />
  )
}

/** What a page shows in the window's title bar: what it is called, and what can be done with it. */
export function PageHeader({ children }: { readonly children: ReactNode }) {
  const { place } = useContext(HeaderPlaceContext)
  return place && createPortal(children, place)
}
