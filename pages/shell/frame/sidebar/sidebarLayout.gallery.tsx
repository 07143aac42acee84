import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { SivoSidebar } from "../../../base/design-system/index.ts"
import { ExampleWindow } from "../examples/ExampleWindow.tsx"
import { CodeSidebarSkeletonRow } from "./CodeSidebarSkeletonRow.tsx"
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

function LoadingSessions() {
  return (
    <div className="w-sidebar rounded-card-md bg-desk p-2">
      <SivoSidebar.Menu>
        {[70, 55, 62].map((width, index) => (
          <CodeSidebarSkeletonRow
            key={width}
            id={String(width)}
            width={width}
            delayMs={index * 120}
          />
        ))}
      </SivoSidebar.Menu>
    </div>
  )
}

export default {
  title: "The signed-in window",
  examples: {
    Window: { Example: Window, frameHeight: 480, isWindow: true },
    Surfaces,
    "Loading sessions": LoadingSessions
  }
} satisfies GallerySection
