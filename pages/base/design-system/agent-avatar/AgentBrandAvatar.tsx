/*
 * Draws one logo in seven colours and four turns. The id alone decides which, so the same id looks
 * the same everywhere without anything being stored.
 */
import { cn } from "../kit/cn.ts"
import { SivoCustomColorLogo } from "../logo/SivoCustomColorLogo.tsx"
import type { AgentAvatarProps } from "./AgentAvatar.tsx"

export interface AgentBrandAvatarProps extends AgentAvatarProps {
  readonly brandAvatarId: string
}

/**
 * Adding, removing or moving an entry changes the look of existing ids.
 */
const grounds = [
  "bg-basic-teal-accent",
  "bg-basic-orange-accent",
  "bg-basic-blue-accent",
  "bg-basic-yellow-accent",
  "bg-basic-lavender-accent",
  "bg-basic-pink-accent",
  "bg-basic-olive-accent"
]
const turns = ["", "rotate-45", "rotate-90", "rotate-135"]

/** The brand's sign. Colour and turn come from the id, so that each agent is known by its own. */
export function AgentBrandAvatar({
  brandAvatarId,
  size = 24,
  animation,
  className
}: AgentBrandAvatarProps) {
  // `ab` gives 97 + 98 = 195: 195 % 7 = 6 is olive, 195 % 4 = 3 is `rotate-135`. An empty id gives
  // 0, teal and unturned.
  const number = Array.from(brandAvatarId).reduce((sum, letter) => sum + letter.charCodeAt(0), 0)
  return (
    <span
      aria-hidden
      className={cn(
        "grid shrink-0 place-items-center",
        grounds[number % grounds.length],
        animation === "entry" && "animate-settle",
        className
      )}
      style={{ width: size, height: size }}
    >
      <SivoCustomColorLogo
        color="text-default"
        className={cn("h-auto w-full", turns[number % turns.length])}
      />
    </span>
  )
}
