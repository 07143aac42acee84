import type { ReactNode } from "react"
import { SivoDialogPanels } from "../../../base/design-system/index.ts"
import { useSettingsSearch, type SettingsSearchOptions } from "./useSettingsSearch.tsx"

export interface SearchableDialogLayoutProps {
  readonly search: SettingsSearchOptions
  readonly sidebar: (parts: {
    readonly search: ReactNode
    readonly autoFocusActiveTab: boolean
  }) => ReactNode
  /** The section that is shown. */
  readonly children: ReactNode
}

/** A sidebar with a search, and beside it a section or what was found. */
export function SearchableDialogLayout({ search, sidebar, children }: SearchableDialogLayoutProps) {
  // A field with the focus would bring up the keyboard on the screen.
  const isCoarse = matchMedia("(pointer: coarse)").matches
  const { field, results, contentRef, isShowingResults } = useSettingsSearch({
    ...search,
    autoFocus: !isCoarse
  })
  return (
    <SivoDialogPanels
      sizes={{ xs: [1], md: ["212px", 1] }}
      flex={1}
      className="max-md:grid-rows-[auto_minmax(0,1fr)]"
    >
      {sidebar({ search: field, autoFocusActiveTab: isCoarse })}
      <div className="relative flex min-h-0 min-w-0 flex-col">
        <div ref={contentRef} inert={isShowingResults} className="min-h-0 flex-1">
          {children}
        </div>
        {isShowingResults && (
          <div className="absolute inset-0 overflow-y-auto overscroll-contain bg-overlay [scrollbar-gutter:stable]">
            {results}
          </div>
        )}
      </div>
    </SivoDialogPanels>
  )
}
