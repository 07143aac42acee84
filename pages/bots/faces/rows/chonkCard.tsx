import { KivetAvatar } from "../looks/KivetAvatar.tsx"
import { ChonkHoverCard } from "./ChonkHoverCard.tsx"
import type { KivetRowView } from "./kivetRowView.ts"
import type { OskaRowCopy } from "./useOskaRowCopy.ts"

/** The card of a bot, for the trigger of a hover card. */
export const chonkCard = (
  { botId, name, seed, look, state, role, line }: KivetRowView,
  copy: Pick<OskaRowCopy, "kivetUnavailable">
) => (
  <ChonkHoverCard
    avatar={
      <KivetAvatar botId={botId} name="" size="hover" seed={seed} look={look} state={state} />
    }
    name={name}
    description={role}
    line={state === "unavailable" ? copy.kivetUnavailable : line}
  />
)
