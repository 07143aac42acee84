import { cn } from "../../../base/design-system/index.ts"
import type { Person } from "../../../bots/projects/index.ts"
import { PersonDisc } from "./PersonDisc.tsx"

const MAX_FACES = 5

/** Those who take part, one over the other. */
export const MemberFaces = ({ people }: { readonly people: readonly Person[] }) => (
  <span aria-hidden className="flex shrink-0">
    {people.slice(0, MAX_FACES).map((person, place) => (
      <PersonDisc
        key={person.id}
        person={person}
        size={24}
        className={cn(
          "ring-2 ring-(color:--bg-default)",
          place > 0 && "-ms-2",
          // Letters stand in the middle of what the next one leaves free.
          place < people.length - 1 && "[&>[data-slot=avatar-fallback]]:pe-2"
        )}
      />
    ))}
  </span>
)
