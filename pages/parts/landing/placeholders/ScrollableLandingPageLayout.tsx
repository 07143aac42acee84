import type { ReactNode } from "react"

export interface ScrollableLandingPageLayoutProps {
  /** Above the composer. */
  readonly header: ReactNode
  readonly composer?: ReactNode
  /** Below the composer. */
  readonly children?: ReactNode
}

/** A page that begins something: the composer in its middle, and all of it scrolls in a low window. */
export function ScrollableLandingPageLayout({
  header,
  composer,
  children
}: ScrollableLandingPageLayoutProps) {
  return (
    <div className="min-h-0 w-full flex-1 overflow-y-auto">
      <div className="mx-auto grid min-h-full max-w-[calc(var(--measure)+2*var(--hang)+48px)] grid-cols-1 grid-rows-[1fr_auto_1fr] px-6 py-4 [@media(max-height:560px)]:grid-rows-[auto_auto_1fr]">
        <div className="flex flex-col items-center justify-end gap-5 pb-8 text-center [@media(max-height:560px)]:pb-4">
          {header}
        </div>
        {composer}
        <div>{children}</div>
      </div>
    </div>
  )
}
