/*
 * Shows the sidebar in the design system's gallery, once as the whole signed-in window and once as
 * the surface switcher alone. Both examples stand in an ExampleWindow, and the default export
 * lists them.
 */
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { ExampleWindow } from "../examples/ExampleWindow.tsx"
import { ProductSurfaceSwitcher } from "./ProductSurfaceSwitcher.tsx"
import { SidebarLayout } from "./SidebarLayout.tsx"

/** As it is after signing in. */
function Window() {
  return (
    <ExampleWindow>
      <SidebarLayout>
        <div />
      </SidebarLayout>
    </ExampleWindow>
  )
}

/** With all surfaces open, and something new on one of them. */
function Surfaces() {
  // Draws the same switcher at two widths, each in a container named sidebar, so that styles which
  // ask for the container's width can differ. Unseen activity is on code, as the active surface,
  // work, must not be listed there.
  return (
    <ExampleWindow>
      {["w-sidebar", "w-52"].map((width) => (
        <div key={width} className={`@container/sidebar ${width} rounded-card-md bg-desk p-2`}>
          <ProductSurfaceSwitcher
            activeSurface="work"
            surfaceStatus={{
              chat: "available",
              work: "available",
              code: "available",
              bots: "unknown"
            }}
            lastRoutes={{}}
            surfacesWithUnseenActivity={["code"]}
            onSurfaceSelect={() => {}}
          />
        </div>
      ))}
    </ExampleWindow>
  )
}

export default {
  title: "The signed-in window",
  examples: {
    Window: { Example: Window, frameHeight: 480, isWindow: true },
    Surfaces
  }
} satisfies GallerySection
