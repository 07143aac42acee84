/*
 * Shows the undo controls of an answer and the dialog before a rewind with fixed data, for looking
 * at them without a desktop. `Answer` builds tool calls and matching rows and hands them down
 * through the provider; `Rewind` gives its rows straight to the dialog. Each undo resolves to the
 * result chosen for the example, and the rows never change afterwards.
 */
import type { ChangeAction, ChangeTitle } from "#shared/desktop/computer-access/ChangeTitle.ts"
import type { UndoResult, UndoRow } from "#shared/desktop/computer-access/UndoRow.ts"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { anAnswer, aToolCall } from "../message-parts/examples/aMessageView.tsx"
import { AnswerUndos } from "./AnswerUndos.tsx"
import { ChangeSetUndosProvider } from "./ChangeSetUndos.tsx"
import { RewindDialog } from "./rewind/RewindDialog.tsx"

/**
 * Tries the layout with a name of 180 letters before its ending, a right-to-left path, and five
 * paths named out of 120.
 */
const changed: UndoResult = {
  type: "changed",
  paths: [
    "~/Notes/plan.md",
    `~/Notes/${"cheese".repeat(30)}.md`,
    "~/ملاحظات/خطة.md",
    "~/Notes/list.md",
    "~/Notes/more.md"
  ],
  changedCount: 120
}

const incomplete: UndoResult = { type: "incomplete", paths: ["~/Notes/old/plan.md"], leftCount: 1 }

/**
 * A 200-letter word, an empty description and right-to-left text stand among plain ones.
 */
const commands = [
  "Sort the downloads by year",
  `Delete the folder ${"build".repeat(40)}`,
  "",
  "رتب الملاحظات حسب السنة",
  "Rename the pictures"
]

/**
 * Paired with `commands` by index, so this list must be at least as long as the largest `count`.
 * With a count of 2 both calls are undoable.
 */
const states: readonly Omit<UndoRow, "toolCallId">[] = [
  { state: "undoable" },
  { state: "undoable", reason: "undoStopped" },
  { state: "undone" },
  { state: "expired" },
  { state: "unavailable", reason: "recordsDamaged" }
]

/**
 * One named line plus a count of 12 others, so the title has both to show.
 */
function aTitle(action: ChangeAction, name: string): ChangeTitle {
  const folder = { kind: "folder", folderCount: 1 } as const
  const line = {
    action,
    noun: "file",
    count: 1,
    name,
    newName: null,
    place: { ...folder, displayPath: "~/Notes/2026" },
    from: { ...folder, displayPath: "~/Notes" },
    innerFileCount: 0
  } as const
  return { changes: [line], otherChanges: { count: 12 } }
}

function Answer({ count, result }: { readonly count: number; readonly result: UndoResult }) {
  const calls = commands
    .slice(0, count)
    .map((description, index) =>
      aToolCall({ id: String(index), name: "bash", publicArguments: { description } })
    )
  // The ids run from "0", and the state is spread in last; it has no id or title that could
  // overwrite these.
  const rows = calls.map(({ id }, index) => ({
    toolCallId: id,
    title: aTitle("edit", `${index}.md`),
    ...states[index]!
  }))
  const statuses = new Map(rows.map((row) => [row.toolCallId, row]))
  return (
    <ChangeSetUndosProvider value={{ statuses, undo: async () => result }}>
      <AnswerUndos message={anAnswer(calls)} />
    </ChangeSetUndosProvider>
  )
}

/**
 * The later call stands first, the order in which the dialog is given rows elsewhere.
 */
const rewound: readonly UndoRow[] = [
  { toolCallId: "2", state: "undoable", title: aTitle("move", "plan.md") },
  { toolCallId: "1", state: "undoable", title: aTitle("delete", `${"cheese".repeat(30)}.md`) }
]

/**
 * Closing does nothing here, so the dialog stays in its frame.
 */
const Rewind = ({ result }: { readonly result: UndoResult }) => (
  <RewindDialog rows={rewound} undo={async () => result} onClose={() => {}} />
)

export default {
  title: "Undo of changes to files",
  examples: {
    "Of two calls. Files have changed since": () => <Answer count={2} result={changed} />,
    "Of two calls. A file couldn't be put back": () => <Answer count={2} result={incomplete} />,
    "Of many calls": () => <Answer count={5} result={{ type: "undone", trashedCount: 2 }} />,
    "Before a chat goes on from an earlier message": {
      Example: () => <Rewind result={changed} />,
      frameHeight: 480
    }
  }
} satisfies GallerySection
