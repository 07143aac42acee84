/*
 * Shows the Markdown editor in the gallery with a sample of many kinds of content, from front
 * matter and tasks to a table, code and formulas. The component keeps the text in its own state,
 * so typing comes back to the editor as content. One example also passes an earlier text to
 * compare with.
 */
import { useState } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { MarkdownEditor, type MarkdownEditorProps } from "../editor/MarkdownEditor.tsx"

const file = `---
title: Moving north
---

# Moving north

We leave in **March**, _if_ the boat is ready. [The plan](https://example.com/plan) has all dates,
and \`npm run pack\` makes the lists. The load is $m = \\sum_i w_i$.

## Before we go

- [x] Sell the car
- [ ] Find a <kbd>winter</kbd> berth
  1. Ask in the harbour
  2. Write to Ada

> Nobody has ever packed too little.

| What  | Weight |
| ----- | -----: |
| Books |  40 kg |
| Tools |  15 kg |

\`\`\`ts
const load = [40, 15].reduce((sum, weight) => sum + weight, 0)
\`\`\`

$$
v = \\frac{s}{t}
$$

![The boat](boat.png)

<!-- The rest follows. -->
`

/**
 * Differs in one word, April, and in an item that was no task yet.
 */
const earlier = file.replace("March", "April").replace("- [x] Sell the car", "- Sell the bike")

function File(props: Partial<MarkdownEditorProps>) {
  const [content, setContent] = useState(file)
  return (
    <div className="h-200 w-full max-w-3xl rounded-card-md border border-default">
      <MarkdownEditor
        label="Moving north.md"
        content={content}
        onMarkdownChange={setContent}
        {...props}
      />
    </div>
  )
}

export default {
  title: "Markdown files",
  examples: {
    "A file": () => <File />,
    "Compared with an earlier text": () => <File comparedContent={earlier} />
  }
} satisfies GallerySection
