/*
 * Builds the gallery's examples of the code editor and the diff editor from sample texts that are
 * made once, when the module loads. `show` and `compare` each turn a few arguments into a frame
 * height and a component, and two more components cover a growing text and a selected passage. The
 * default export puts them together under the names that the gallery shows.
 */
import { useEffect, useState } from "react"
import type { FramedExample, GallerySection } from "../design-system/gallery/GallerySection.ts"
import { FileCodeEditor } from "./FileCodeEditor.tsx"
import { FileDiffEditor } from "./FileDiffEditor.tsx"

const script = `import { readFile } from "node:fs/promises"

/** Reads the plan and counts what is left to do. */
export async function countOpenTasks(path: string): Promise<number> {
  const text = await readFile(path, "utf8")
  const open = text.split("\\n").filter((line) => /^- \\[ \\]/.test(line))
  return Math.min(open.length, 100)
}
`

/**
 * A `replace` changes the first match only, and without a match it returns the text as it was. So
 * whoever edits `script` must keep these three passages in step, or a difference drops out of the
 * comparison without an error.
 */
const changedScript = script
  .replace("counts what is left to do", "counts the tasks that nobody has done")
  .replace("  return Math.min(open.length, 100)\n", "  return open.length\n")
  .replace('"\\n"', "/\\r?\\n/")

const paragraph = "The harbour opens at six, and the boats that came at night leave first. "

const longFile = Array.from(
  { length: 20_000 },
  (_, index) => `export const step${index} = { name: "step ${index}", next: ${index + 1} } // later`
).join("\n")

function show(fileName: string, text: string): FramedExample {
  return {
    frameHeight: 240,
    // The example keeps the edited text itself and gives it back as `content`, as a host does.
    // When it is mounted anew it starts from `text` again.
    Example: function Example() {
      const [content, setContent] = useState(text)
      return (
        <div className="h-screen">
          <FileCodeEditor
            fileName={fileName}
            label={fileName}
            content={content}
            onChange={setContent}
          />
        </div>
      )
    }
  }
}

function compare(isSideBySide: boolean): FramedExample {
  return {
    frameHeight: 300,
    // The inline view on narrow frames is off, so that the frame's width can't override
    // `isSideBySide`.
    Example: () => (
      <div className="h-screen">
        <FileDiffEditor
          fileName="countOpenTasks.ts"
          original={script}
          modified={changedScript}
          originalLabel="Before"
          modifiedLabel="After"
          options={{ renderSideBySide: isSideBySide, useInlineViewWhenSpaceIsLimited: false }}
        />
      </div>
    )
  }
}

/** Two lines more a second, as an assistant writes. */
function BeingWritten() {
  // The limit drops all after the first 400 lines. The array is new on each render, so the effect
  // depends on its length, which stays the same and lets the timer run on.
  const lines = longFile.split("\n", 400)
  const [count, setCount] = useState(30)
  useEffect(() => {
    // From 30 lines it takes 370 ticks, about three minutes, to reach 400. Then the count stays,
    // `isGenerating` turns false, and the timer runs idle until the example goes.
    const timer = setInterval(() => setCount((shown) => Math.min(shown + 1, lines.length)), 500)
    return () => clearInterval(timer)
  }, [lines.length])
  return (
    <div className="h-screen">
      <FileCodeEditor
        fileName="steps.ts"
        label="steps.ts"
        content={lines.slice(0, count).join("\n")}
        isGenerating={count < lines.length}
        isReadOnly
      />
    </div>
  )
}

function Selected() {
  return (
    <div className="h-screen">
      <FileCodeEditor
        fileName="steps.ts"
        label="steps.ts"
        content={longFile}
        isReadOnly
        revealLine={9001}
        revealStartColumn={14}
        revealEndLine={9003}
        revealEndColumn={1}
      />
    </div>
  )
}

/**
 * The long line has more than 4,800 characters, over the 2,000 up to which `registerGrammars`
 * colours a line, so it shows how such a line looks when it stays plain.
 */
export default {
  title: "Code editor",
  examples: {
    Code: show("countOpenTasks.ts", script),
    Prose: show("harbour.md", `# The harbour\n\n${paragraph.repeat(8)}\n\n- **Six** to ten\n`),
    "Long line": show("data.json", `{ "numbers": [${"1234567890, ".repeat(400)}0] }`),
    "20,000 lines": show("steps.ts", longFile),
    "Selected lines": { Example: Selected, frameHeight: 240 },
    "Being written": { Example: BeingWritten, frameHeight: 240 },
    "Changes side by side": compare(true),
    "Changes in line": compare(false)
  }
} satisfies GallerySection
