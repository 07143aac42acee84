/*
 * Puts a portrait beside a state list and a look picker, both of which set the state that the
 * portrait and its still face are drawn from. The portrait is asked not to insist on a graphics
 * card, so the example can also be drawn by software.
 */
import { useState } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { AvatarPortrait } from "../looks/AvatarPortrait.tsx"
import { KIVET_AVATAR_STATES } from "../looks/composeKivetAvatar.ts"
import { KivetAvatar } from "../looks/KivetAvatar.tsx"
import { kivetAvatarAxesOf, kivetAvatarLook } from "../looks/looks.ts"
import { ChonkLookPicker } from "../looks/picker/ChonkLookPicker.tsx"

/**
 * One id for the first look, the picker's axes and the still face, so that they belong to the same
 * bot.
 */
const botId = "market-watcher"

/** It follows what is chosen, and can be turned. */
function Portrait() {
  const [look, setLook] = useState(() => kivetAvatarLook(botId))
  // The list below maps its selected index back into this same array, so its options must keep the
  // array's order.
  const [state, setState] = useState(KIVET_AVATAR_STATES[0]!)
  return (
    <div className="flex items-start gap-12 p-12">
      <AvatarPortrait
        look={look}
        state={state}
        turnLabel="Market watcher"
        needsGraphicsCard={false}
        renderStill={(moves) => (
          <KivetAvatar
            botId={botId}
            name=""
            size="portrait"
            state={state}
            look={look}
            isStill={!moves}
          />
        )}
      />
      <div className="flex max-w-90 flex-col gap-4">
        <select
          aria-label="State"
          value={state}
          onChange={({ target }) => setState(KIVET_AVATAR_STATES[target.selectedIndex]!)}
        >
          {KIVET_AVATAR_STATES.map((name) => (
            <option key={name}>{name}</option>
          ))}
        </select>
        <ChonkLookPicker
          botId={botId}
          name="Market watcher"
          axes={kivetAvatarAxesOf(botId)}
          look={look}
          onPick={setLook}
          isLocked={false}
        />
      </div>
    </div>
  )
}

export default { title: "Portraits of bots", examples: { Portrait } } satisfies GallerySection
