/*
 * Draws a person as a round picture, with a coloured letter as the fallback.
 */
import {
  cn,
  getBackgroundColorFromString,
  SivoAvatar,
  SivoAvatarFallback,
  SivoAvatarImage
} from "../../../base/design-system/index.ts"
import type { Person } from "../../../bots/projects/index.ts"

/**
 * The keys are also the sizes that callers may ask for. The two small ones shrink the letter to
 * fit.
 */
const sizes = {
  16: "size-4 [&_[data-slot=avatar-fallback]]:text-[9px]",
  20: "size-5 [&_[data-slot=avatar-fallback]]:text-[10px]",
  24: "size-6"
} as const

interface PersonDiscProps {
  /**
   * The name gives both letter and colour. It is trimmed and split by code points, so " ann" gives
   * "A", an emoji in front stays whole, and a blank name gives no letter.
   */
  readonly person: Pick<Person, "name" | "avatarUrl">
  /** In pixels. */
  readonly size: keyof typeof sizes
  readonly className?: string
}

/** Somebody's picture or first letter. Their name stands beside it, or is said by what holds it. */
export const PersonDisc = ({ person, size, className }: PersonDiscProps) => (
  <SivoAvatar aria-hidden className={cn("rounded-full", sizes[size], className)}>
    {person.avatarUrl !== null && <SivoAvatarImage src={person.avatarUrl} alt="" />}
    <SivoAvatarFallback
      className={cn("rounded-full text-default", getBackgroundColorFromString(person.name))}
    >
      {(Array.from(person.name.trim())[0] ?? "").toUpperCase()}
    </SivoAvatarFallback>
  </SivoAvatar>
)
