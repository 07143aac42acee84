/*
 * Draws the list of people for a mention being typed, placed at its text range. It keeps no state
 * of its own: the query, the people and the active place come in as props, and a click goes out
 * through onPick. Since focus never enters the list, the ids it gives its options are what the
 * text field uses to name the active one to assistive technology.
 */
import {
  cn,
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverContent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { Person } from "../../../bots/projects/index.ts"
import { CHIP_FACE_CLASS_NAME, initialOf, personTintOf } from "./buildChip.ts"

export interface MentionMenuProps {
  readonly id: string
  readonly query: string
  /**
   * A Range can stand in for an element here because it has getBoundingClientRect too.
   */
  readonly anchor: Range
  readonly people: readonly Person[]
  readonly isLoading: boolean
  /**
   * An index into people. One outside the list, such as -1, highlights nobody.
   */
  readonly active: number
  readonly onPick: (person: Person) => void
}

/**
 * The editor's aria-activedescendant is built with this as well, so both sides agree on the id of
 * an option.
 */
export const optionId = (menuId: string, place: number): string => `${menuId}-${place}`

/** Whom somebody may mean. The focus stays in the text. */
export function MentionMenu({
  id,
  query,
  anchor,
  people,
  isLoading,
  active,
  onPick
}: MentionMenuProps) {
  const t = useTranslations("Bots.new_project")
  // Shown only while people is empty. Loading comes first, so "nobody" isn't claimed before the
  // search has ended.
  const note = isLoading
    ? t("people_loading")
    : query === ""
      ? t("type_a_name")
      : t("nobody", { query })
  // Always open while mounted: the parent closes it by no longer rendering it.
  return (
    <SivoPopover open>
      <SivoPopoverAnchor virtualRef={{ current: anchor }} />
      <SivoPopoverContent
        className="p-1"
        onOpenAutoFocus={(event) => event.preventDefault()}
        onCloseAutoFocus={(event) => event.preventDefault()}
        // It goes when the caret leaves the mention.
        onInteractOutside={(event) => event.preventDefault()}
      >
        <div id={id} role="listbox" aria-label={t("people")}>
          {people.map((person, place) => (
            <div
              key={person.id}
              id={optionId(id, place)}
              role="option"
              tabIndex={-1}
              aria-selected={place === active}
              // A click would take the caret out of the text.
              onPointerDown={(event) => event.preventDefault()}
              onClick={() => onPick(person)}
              className={cn(
                "flex cursor-pointer items-center gap-2 rounded-control px-2 py-1.5 hover:bg-state-hover",
                place === active && "bg-state-hover"
              )}
            >
              <span
                aria-hidden
                className={cn(
                  CHIP_FACE_CLASS_NAME,
                  person.avatarUrl === null && personTintOf(person)
                )}
              >
                {person.avatarUrl === null ? (
                  initialOf(person)
                ) : (
                  <img src={person.avatarUrl} alt="" className="size-full object-cover" />
                )}
              </span>
              <bdi className="truncate">{person.name}</bdi>
            </div>
          ))}
        </div>
        {people.length === 0 && (
          <p role="status" className="px-2 py-1.5 wrap-anywhere text-muted">
            {note}
          </p>
        )}
      </SivoPopoverContent>
    </SivoPopover>
  )
}
