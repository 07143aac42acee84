import { Fragment, type ReactNode } from "react"
import { FoundCommands, isCommandNamed, type CommandGroupsProps } from "./commands/CommandRows.tsx"
import type { FoundInSource, SourceProps } from "./PaletteSource.ts"
import type { ScopeName, Source } from "./sources.ts"

export interface FoundEverywhereProps extends CommandGroupsProps, SourceProps {
  readonly sources: readonly Source[]
  readonly onSeeAll: (scope: ScopeName) => void
}

/**
 * What a search finds among everything. Where anything is called so, no row shows in which the letters only
 * happen to stand: Enter would choose it.
 */
export const FoundEverywhere = ({
  sources,
  search,
  productType,
  onOpen,
  onSeeAll,
  ...commands
}: FoundEverywhereProps) => (
  <SearchEach sources={sources} search={search} productType={productType} onOpen={onOpen}>
    {(found) => {
      const isFound = found.some(({ isNamed }) => isNamed)
      const isNamed = [...commands.commands, ...commands.actions].some((command) =>
        isCommandNamed(command, search)
      )
      const takesScattered =
        !isFound && !isNamed && !found.some(({ isSearching = false }) => isSearching)
      return (
        <>
          <FoundCommands {...commands} search={search} isFoundElsewhere={isFound} />
          {found.map(({ name, draw }) => (
            <Fragment key={name}>
              {draw({ takesScattered, onSeeAll: () => onSeeAll(name) })}
            </Fragment>
          ))}
        </>
      )
    }}
  </SearchEach>
)

interface SearchEachProps extends SourceProps {
  readonly sources: readonly Source[]
  readonly found?: readonly Found[]
  readonly children: (found: readonly Found[]) => ReactNode
}

interface Found extends FoundInSource {
  readonly name: Source["name"]
}

const nothing: readonly Found[] = []

/** One search around the next, so that what is drawn inside knows what all of them found. */
function SearchEach({ sources, found = nothing, children, ...props }: SearchEachProps) {
  const [source, ...others] = sources
  if (!source) return children(found)
  const { name, Search } = source
  return (
    <Search {...props}>
      {(own) => (
        <SearchEach {...props} sources={others} found={[...found, { ...own, name }]}>
          {children}
        </SearchEach>
      )}
    </Search>
  )
}
