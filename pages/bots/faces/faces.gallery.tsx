/*
 * Shows the faces of bots in the gallery: a grid of looks, states and sizes, the picker of looks,
 * a hover card and the chief's dots. Nothing here is fetched or saved; the one thing that changes
 * is the look picked in an example, which lives in that example's own state.
 */
import { useState } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { SivoCard } from "../../base/design-system/index.ts"
import { KIVET_AVATAR_STATES } from "./looks/composeKivetAvatar.ts"
import { KivetAvatar } from "./looks/KivetAvatar.tsx"
import { kivetAvatarAxesOf, kivetAvatarLook } from "./looks/looks.ts"
import { OSKA_LOOK, SEEDED_COATS, SEEDED_WAYS, type KivetLook } from "./looks/looks.ts"
import { OskaDot } from "./looks/OskaDot.tsx"
import { ChonkLookPicker } from "./looks/picker/ChonkLookPicker.tsx"
import { ChonkHoverCard } from "./rows/ChonkHoverCard.tsx"

/**
 * Coats and ways are paired by their place, so there must be a way for each coat. Accessories go
 * round in threes: places 0, 1 and 2 get none, scarf and bow, and place 3 starts again with none.
 */
const looks: readonly KivetLook[] = [
  OSKA_LOOK,
  ...SEEDED_COATS.map((coat, place) => ({
    coat,
    way: SEEDED_WAYS[place]!,
    ears: "round" as const,
    accessory: (["none", "scarf", "bow"] as const)[place % 3]!
  }))
]

/** Every look in every state. */
function Faces() {
  // The grid has nine columns, so a state fills exactly one row only while there are nine looks.
  // The sizes follow in the cells after that.
  return (
    <div className="grid w-max grid-cols-9 gap-4 p-4">
      {KIVET_AVATAR_STATES.flatMap((state) =>
        looks.map((look) => (
          <KivetAvatar
            key={`${state} ${look.way} ${look.coat}`}
            botId={look.coat}
            name={state}
            size="hover"
            state={state}
            look={look}
          />
        ))
      )}
      {(["tab", "row", "inbox-card", "hover", "header"] as const).map((size) => (
        <KivetAvatar key={size} botId="market-watcher" name={size} size={size} state="needs" />
      ))}
    </div>
  )
}

const botId = "market-watcher"

/**
 * Makes a component for a picker that is locked or not. It is called once for each example, when
 * the module loads: called during a render, it would give React a new component type each time,
 * and the picked look would be lost.
 */
const look = (isLocked: boolean) =>
  function Look() {
    // The bot's own look is only the start; from then on each pick replaces it here, and the face
    // above the picker follows.
    const [worn, setWorn] = useState(() => kivetAvatarLook(botId))
    return (
      <div className="flex max-w-90 flex-col gap-4">
        <KivetAvatar botId={botId} name="Market watcher" size="header" state="idle" look={worn} />
        <ChonkLookPicker
          botId={botId}
          name="Market watcher"
          axes={kivetAvatarAxesOf(botId)}
          look={worn}
          onPick={setWorn}
          isLocked={isLocked}
        />
      </div>
    )
  }

const HoverCard = () => (
  <SivoCard className="w-fit">
    <ChonkHoverCard
      avatar={<KivetAvatar botId={botId} name="" size="hover" state="working" />}
      name="Market watcher"
      description="Watches the price of oat milk"
      line="Works on 2 tasks"
    />
  </SivoCard>
)

const Dots = () => (
  <div className="flex gap-3">
    {(["needs", "working", "blocked", "quiet"] as const).map((kind) => (
      <OskaDot key={kind} kind={kind} />
    ))}
  </div>
)

export default {
  title: "Bots",
  examples: { Faces, Look: look(false), "Look, while it is saved": look(true), HoverCard, Dots }
} satisfies GallerySection
