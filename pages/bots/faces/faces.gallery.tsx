import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { KIVET_AVATAR_STATES } from "./looks/composeKivetAvatar.ts"
import { KivetAvatar } from "./looks/KivetAvatar.tsx"
import { OSKA_LOOK, SEEDED_COATS, SEEDED_WAYS, type KivetLook } from "./looks/looks.ts"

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

export default { title: "Bots", examples: { Faces } } satisfies GallerySection
