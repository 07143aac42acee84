import type { GallerySection } from "../design-system/gallery/GallerySection.ts"
import type { EditorFile } from "./EditorFile.ts"
import { ExampleDirectory } from "./examples/ExampleDirectory.tsx"

const files: readonly EditorFile[] = [
  {
    path: "SKILL.md",
    content:
      "# Packing an order\n\nRead `ref/boxes.json` first.\n\n- Cheese goes below, **bread** above.\n",
    capabilities: { canDelete: false, canMove: false, canRename: false }
  },
  { path: "ref/boxes.json", content: '{ "small": 4, "large": 12 }\n' },
  { path: "ref/a-list-of-everything-the-dairy-sells-in-the-summer.csv", content: "name,price\n" },
  { path: "ref/too-large.md", content: "", validationState: "error" },
  { path: "scripts/weigh.py", content: "print(sum(weights))\n", capabilities: { canEdit: false } },
  {
    path: `${"Donaudampfschifffahrt".repeat(4)}.md`,
    content: "",
    placeholder: "Write down what it should know"
  }
]

const directory = (props: Parameters<typeof ExampleDirectory>[0], frameHeight = 340) => ({
  Example: () => (
    <div className="h-dvh bg-default">
      <ExampleDirectory pinnedPaths={["SKILL.md"]} {...props} />
    </div>
  ),
  frameHeight
})

export default {
  title: "Directory editor",
  examples: {
    "Files of a skill": directory({ files }),
    "A tree that can be hidden": directory({ files, fileTreeVisibility: "toggleable" }),
    "To read only": directory({ files, isReadOnly: true }),
    "No file yet": directory({ files: [], fileTreeVisibility: "open" }, 220)
  }
} satisfies GallerySection
