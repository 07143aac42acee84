/*
 * Shows each pair of name and component in allIcons at 16, 24 and 40 pixels, above its name
 * without the leading "Icon", so that IconClock reads Clock.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { allIcons } from "./allIcons.ts"

/** In tools, in lists, and filled as in an empty view. */
function Icons() {
  return (
    <ul className="grid grid-cols-[repeat(auto-fill,minmax(144px,1fr))] gap-4 text-ui-xs">
      {allIcons.map(([name, Icon]) => (
        <li key={name}>
          <div className="flex items-center gap-3">
            <Icon size={16} />
            <Icon size={24} />
            <Icon size={40} className="icon-accent" />
          </div>
          {name.slice("Icon".length)}
        </li>
      ))}
    </ul>
  )
}

export default { title: "Icons", examples: { Icons } } satisfies GallerySection
