/*
 * Renders the choices of one question as a radio group and reports what the user does with them.
 * It holds no state: the chosen label comes in as a prop, so a pick shows only once the caller
 * hands it back. Moving by key ends in onPick, a click in onTake, which lets the caller keep a
 * choice without going on from it.
 */
import { type KeyboardEvent } from "react"
import type { InboxQuestion } from "#shared/records/bots/InboxItem.ts"
import { cn, SivoBadge, SivoRadio } from "../../../../base/design-system/index.ts"
import { plain } from "../../words/browserSteps.ts"
import { rovingKeyTarget } from "../../words/rovingKeyTarget.ts"
import { useAskTexts } from "../../words/useAskTexts.ts"

export type Choice = InboxQuestion["choices"][number] & {
  /** Left out: the first one is. */
  readonly recommended?: boolean
}

export interface ChoiceListProps {
  readonly label: string
  /**
   * Labels have to differ within one list, since they serve as React keys and identify the chosen
   * one. The order counts as well: it gives the shortcut numbers and the default recommendation.
   */
  readonly choices: readonly Choice[]
  /** The label of the one that was chosen. */
  readonly chosen: string | null
  readonly isDisabled: boolean
  /** While somebody goes through them. */
  readonly onPick: (choice: string) => void
  /** They mean this one. */
  readonly onTake: (choice: string) => void
}

/** Answers to choose from. Arrow keys go through them, a click or the number takes one. */
export function ChoiceList({
  label,
  choices,
  chosen,
  isDisabled,
  onPick,
  onTake
}: ChoiceListProps) {
  const t = useAskTexts()
  // It is -1 while nothing is chosen. The tab stop then falls to place 0, so the group can still
  // be reached by Tab.
  const chosenPlace = choices.findIndex((choice) => choice.label === chosen)
  const follow = (event: KeyboardEvent<HTMLElement>): void => {
    if (event.ctrlKey || event.metaKey || event.altKey) return
    // Read from the page in document order, so a place among the radios is also a place in
    // choices.
    const radios = [...event.currentTarget.querySelectorAll<HTMLElement>("[role=radio]")]
    const from = radios.indexOf(event.target as HTMLElement)
    const place = from === -1 ? null : rovingKeyTarget(event.key, from, radios.length)
    // Buttons are only aria-disabled and can still get key events, so the disabled case has to be
    // stopped here.
    if (place === null || isDisabled) return
    event.preventDefault()
    radios[place]!.focus()
    onPick(choices[place]!.label)
  }
  return (
    <div role="radiogroup" aria-label={label} onKeyDown={follow} className="-mx-2 grid gap-0.5">
      {choices.map((choice, place) => (
        <button
          key={choice.label}
          type="button"
          role="radio"
          aria-checked={place === chosenPlace}
          aria-disabled={isDisabled}
          aria-keyshortcuts={String(place + 1)}
          tabIndex={place === Math.max(chosenPlace, 0) ? 0 : -1}
          onClick={() => isDisabled || onTake(choice.label)}
          className={cn(
            "flex min-h-8 w-full items-start gap-2.5 rounded-control px-2 py-1.5 text-start text-ui-sm",
            "text-muted hover:bg-state-hover hover:text-default focus-visible:outline-offset-0",
            "aria-checked:bg-state-brand aria-checked:text-default aria-disabled:opacity-45"
          )}
        >
          <SelectBox isChosen={place === chosenPlace} />
          <span className="min-w-0 wrap-anywhere">
            <bdi>{plain(choice.label)}</bdi>
            {(choice.recommended ?? place === 0) && choices.length > 1 && (
              <SivoBadge color="green" className="ms-2">
                {t("card.recommended")}
              </SivoBadge>
            )}
            {choice.description && (
              <span className="block text-ui-xs text-subtle">
                <bdi>{plain(choice.description)}</bdi>
              </span>
            )}
          </span>
        </button>
      ))}
    </div>
  )
}

/**
 * Only shows the state. The button around it has the role and takes the click.
 */
const SelectBox = ({ isChosen }: { readonly isChosen: boolean }) => (
  <SivoRadio checked={isChosen} className="mt-px" />
)
