/*
 * Shows a tree beside a preview in a box of fixed height, as an example for the gallery. Selecting
 * a row puts the first selected path into state, and the layout shows that path as its preview.
 */
import { useMemo, useState } from "react"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoDropdownMenuItem } from "../menu/SivoDropdownMenuItems.tsx"
import type { FileTreeEntry } from "./FileTreeEntry.ts"
import { SivoFileTree } from "./SivoFileTree.tsx"
import { SivoFileTreeLayout } from "./SivoFileTreeLayout.tsx"

/**
 * One entry for each kind of change, a name too long for a narrow pane, and one in a right-to-left
 * script. "routes" and "build" have no entries of their own and exist only through the paths of
 * their files.
 */
const entries: readonly FileTreeEntry[] = [
  {
    path: "orders",
    kind: "directory",
    change: { kind: "modified", description: "Something in it has changed" }
  },
  {
    path: "orders/harbour.md",
    kind: "file",
    change: { kind: "added", description: "New since Monday" }
  },
  { path: "orders/market-square-with-all-stalls-of-the-summer.md", kind: "file" },
  {
    path: "routes/north.json",
    kind: "file",
    change: { kind: "renamed", description: "Was called coast.json" }
  },
  { path: "routes/أسواق.md", kind: "file" },
  { path: "build/out.bin", kind: "file" },
  { path: "notes.md", kind: "file", change: { kind: "deleted", description: "Is gone" } }
]

function WithPreview() {
  const [path, setPath] = useState("")
  // Kept between renders, since each selection renders this again and a new map would look like
  // new ranges. `end` is left out, so 0 to 4 marks "harb".
  const found = useMemo(() => new Map([["orders/harbour.md", { start: 0, end: 4 }]]), [])
  return (
    <div className="h-70 overflow-clip rounded-card-md ring-1 ring-default">
      <SivoFileTreeLayout preview={<p className="p-4 wrap-anywhere">{path || "Choose a file"}</p>}>
        <SivoFileTree
          label="Files of the dairy"
          entries={entries}
          initialExpandedPaths={["orders", "routes"]}
          ignoredPaths={["build/"]}
          ignoredDescription="Left out by version control"
          highlightedRanges={found}
          onSelectionChange={([first = ""]) => setPath(first)}
          renderContextMenu={({ path }) => <SivoDropdownMenuItem>Open {path}</SivoDropdownMenuItem>}
        />
      </SivoFileTreeLayout>
    </div>
  )
}

export default {
  title: "File trees",
  examples: { "With a preview": WithPreview }
} satisfies GallerySection
