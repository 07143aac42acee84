/*
 * Shows repositories as a listbox in which several can be ticked, and asks for more as the end
 * comes near. Ticks come in as a set of full names and go out through `onToggle`; the list itself
 * remembers only which row had the focus. Key presses reach the row first, which handles Enter and
 * Space, and then bubble to the listbox, where `moveFocusBetweenOptions` handles the arrows.
 */
import { memo, useState, type KeyboardEvent } from "react"
import {
  choiceMarkVariants,
  IconCheck,
  ListPages,
  useSivoStableCallback
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { RepositoryLoadingRowSkeleton } from "../skeletons.tsx"
import { moveFocusBetweenOptions } from "./moveFocusBetweenOptions.ts"
import type { ProviderRepository } from "./repositorySelection.ts"

export interface RepositoryListProps {
  readonly repositories: readonly ProviderRepository[]
  /**
   * Compared with `fullName` letter by letter, so the names must be written as the provider lists
   * them.
   */
  readonly selectedNames: ReadonlySet<string>
  readonly onToggle: (fullName: string) => void
  readonly isReadingMore: boolean
  /** Undefined when all are there. */
  readonly readMore: (() => void) | undefined
}

/** So many fill the list at first. */
const FIRST_ROWS = 14
/** In pixels: the next page is read before anybody is at the end. */
const READ_AHEAD = 800

/** Only one row can be reached by the tab key: the arrows lead on from there. */
export function RepositoryList({
  repositories,
  selectedNames,
  onToggle,
  isReadingMore,
  readMore
}: RepositoryListProps) {
  const t = useTranslations("Code.repositories")
  // Taken from the `data-name` of whatever received the focus. The listbox has none, so focusing
  // it makes the first row reachable again.
  const [focusedName, setFocusedName] = useState<string>()
  const hasFocused = repositories.some(({ fullName }) => fullName === focusedName)
  // If the row last focused is gone, say after another read, the first one takes its place.
  // Otherwise every row would have a tabIndex of -1 and the tab key would find none.
  const reachable = hasFocused ? focusedName : repositories[0]?.fullName
  // The rows are memoized, and the `toggle` of ChooseRepositories is a new function at every
  // render. Handed on as it is, it would make each row render again.
  const toggle = useSivoStableCallback(onToggle)
  return (
    <div
      role="listbox"
      aria-multiselectable
      aria-label={t("list")}
      tabIndex={-1}
      onKeyDown={moveFocusBetweenOptions}
      onFocus={({ target }) => setFocusedName(target.dataset["name"])}
      onScroll={({ currentTarget: { scrollHeight, scrollTop, clientHeight } }) => {
        // With a height of 2000 of which 400 show, 900 are left at a scrollTop of 700 and nothing
        // happens; at 900 only 700 are left and the next page is asked for. Scroll events come in
        // quick succession, so the caller has to leave `readMore` undefined while a page is on its
        // way.
        if (scrollHeight - scrollTop - clientHeight < READ_AHEAD) readMore?.()
      }}
      className="-mx-2 min-h-36 flex-1 overflow-y-auto outline-none"
    >
      <ListPages items={repositories} getKey={({ fullName }) => fullName} pageLength={FIRST_ROWS}>
        {({ fullName }) => (
          <RepositoryRow
            fullName={fullName}
            isSelected={selectedNames.has(fullName)}
            isReachable={fullName === reachable}
            onToggle={toggle}
          />
        )}
      </ListPages>
      {isReadingMore && <RepositoryLoadingRowSkeleton />}
    </div>
  )
}

const markClasses = choiceMarkVariants({ shape: "square" })

interface RepositoryRowProps {
  readonly fullName: string
  readonly isSelected: boolean
  readonly isReachable: boolean
  readonly onToggle: (fullName: string) => void
}

const RepositoryRow = memo(function RepositoryRow({
  fullName,
  isSelected,
  isReachable,
  onToggle
}: RepositoryRowProps) {
  // The last slash counts, as owners can be nested: "group/sub/app" shows "app" above "group/sub".
  const end = fullName.lastIndexOf("/")
  const pressByKey = (event: KeyboardEvent): void => {
    // A div doesn't turn these keys into a click as a button does. Space would also scroll the
    // list, which `preventDefault` stops.
    if (event.key !== "Enter" && event.key !== " ") return
    event.preventDefault()
    onToggle(fullName)
  }
  return (
    <div
      role="option"
      aria-selected={isSelected}
      aria-label={fullName}
      tabIndex={isReachable ? 0 : -1}
      data-name={fullName}
      title={fullName}
      onClick={() => onToggle(fullName)}
      onKeyDown={pressByKey}
      className="flex h-12 items-center gap-3 rounded-control px-2 -outline-offset-2 select-none hover:bg-state-hover"
    >
      <span data-state={isSelected ? "checked" : "unchecked"} className={markClasses}>
        {isSelected && <IconCheck size={12} />}
      </span>
      <span className="flex min-w-0 flex-1 flex-col items-start">
        <bdi dir="ltr" className="max-w-full truncate">
          {fullName.slice(end + 1)}
        </bdi>
        <bdi dir="ltr" className="max-w-full truncate text-ui-xs text-subtle">
          {fullName.slice(0, end)}
        </bdi>
      </span>
    </div>
  )
})
