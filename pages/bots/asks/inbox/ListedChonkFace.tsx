import type { ListedKivet } from "#shared/records/bots/BotState.ts"
import { avatarLookOf, KivetAvatar } from "../../faces/index.ts"

export interface ListedChonkFaceProps {
  readonly botId: string
  /** Read out. Empty where the name stands beside it. */
  readonly name: string
  readonly size: "row" | "inbox-card"
  readonly isAsleep: boolean
  /** As far as they are known: from them it has its looks. */
  readonly kivets: readonly ListedKivet[] | undefined
}

/** Whoever asks. In a list nothing moves. */
export function ListedChonkFace({ botId, name, size, isAsleep, kivets }: ListedChonkFaceProps) {
  const row = kivets?.find((kivet) => kivet.botId === botId)
  return (
    <KivetAvatar
      botId={botId}
      name={name}
      size={size}
      state={isAsleep ? "asleep" : "idle"}
      isStill={size !== "inbox-card"}
      look={avatarLookOf(row)}
      {...(row?.avatarSeed !== undefined && { seed: row.avatarSeed })}
    />
  )
}
