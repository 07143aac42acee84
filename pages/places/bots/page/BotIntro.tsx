/*
 * Draws the face, name and role with which a bot's own thread begins. The look is the chosen one,
 * or else one made from the bot's id and seed, and it goes to both the portrait and the still
 * picture that the portrait can ask for, so the two match.
 */
import { useMemo } from "react"
import {
  AvatarPortrait,
  KivetAvatar,
  kivetAvatarLook,
  useKivetAvatarLook,
  useKivetAvatarSeed
} from "../../../bots/faces/index.ts"
import { useBotPageHost } from "./BotPageHost.ts"
import { useBotFace } from "./useBotFace.ts"

/** Whom one meets where a bot's own thread begins. */
export function BotIntro() {
  const { botId, state } = useBotPageHost()
  const face = useBotFace()
  const seed = useKivetAvatarSeed(botId)
  const chosen = useKivetAvatarLook(botId)
  // Always the same object for the same look: the portrait follows each new one.
  const look = useMemo(() => chosen ?? kivetAvatarLook(botId, seed), [chosen, botId, seed])
  // The role is left out when it is null or undefined; an empty string would still draw an empty
  // line.
  const { botName, role } = state
  return (
    <div className="flex flex-col items-center gap-1 px-4 pt-12 pb-8 text-center">
      <AvatarPortrait
        look={look}
        state={face}
        turnLabel={botName}
        renderStill={(moves) => (
          <KivetAvatar
            botId={botId}
            name=""
            size="portrait"
            state={face}
            look={look}
            isStill={!moves}
          />
        )}
      />
      <p dir="auto" className="mt-5 max-w-full text-read-md font-medium wrap-anywhere">
        {botName}
      </p>
      {role != null && (
        <p dir="auto" className="max-w-measure text-ui-sm wrap-anywhere text-muted">
          {role}
        </p>
      )}
    </div>
  )
}
