/*
 * Gallery examples of the table editor, fed with a CSV file and two Markdown files. Each keeps its
 * text in state and hands every change back, so edits last while the example is mounted.
 */
import { useState } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { TableFileEditor } from "../TableFileEditor.tsx"

const csv = `Name,Price,Harvest,Notes
Darjeeling,"12,50",2024-03-02,"First flush, light"
Assam,8,2023-06-20,
Sencha,"9,75",2024-05-11,Keep cool
"Earl Grey",7,,"Two lines:
one and two"
`

/**
 * The doubled backslash reaches the editor as one, so the last task holds an escaped pipe within
 * its cell.
 */
const markdown = `| Task            | Hours | Done |
| --------------- | ----: | :--: |
| Sell the car    |    12 | yes  |
| Find a \\| berth |     3 |  no  |
`

function File({ path, text }: { readonly path: string; readonly text: string }) {
  const [content, setContent] = useState(text)
  return (
    <div className="h-80 w-full max-w-3xl rounded-card-md border border-default">
      <TableFileEditor path={path} text={content} labels={{ editor: path }} onChange={setContent} />
    </div>
  )
}

export default {
  title: "Tables of files",
  examples: {
    CSV: () => <File path="teas.csv" text={csv} />,
    Markdown: () => <File path="tasks.md" text={markdown} />,
    "More than a table": () => <File path="tasks.md" text={`${markdown}\nThe end`} />
  }
} satisfies GallerySection
