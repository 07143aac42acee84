/*
 * Shows the notes of a scratchpad step: names for the action "list", and the text of a note as
 * markdown for any other. With nothing to show, no card is drawn at all. The listed files have no
 * fixed shape, so getNoteName finds a text for each.
 */
import { isObject } from "#shared/records/tool-calls/index.ts"
import { HarnessReasoningMarkdown } from "../HarnessMarkdown.tsx"
import type { HarnessStepOf } from "../HarnessStep.ts"
import { withKeys } from "../withKeys.ts"
import { DetailsCard } from "./DetailsCard.tsx"

export function ScratchpadStepDetails({ step }: { readonly step: HarnessStepOf<"scratchpad"> }) {
  const { action, files = [], content } = step
  // A listing without files ends here and does not fall back to `content`.
  if (action === "list") return files.length > 0 ? <NoteList files={files} /> : null
  return content ? <NoteCard content={content} /> : null
}

export function NoteCard({ content }: { readonly content: string }) {
  return (
    <DetailsCard>
      <HarnessReasoningMarkdown content={content} />
    </DetailsCard>
  )
}

export function NoteList({ files }: { readonly files: readonly unknown[] }) {
  return (
    <DetailsCard>
      <ul>
        {withKeys(files.map(getNoteName), (name) => name).map(([key, name]) => (
          <li key={key} dir="auto">
            {name}
          </li>
        ))}
      </ul>
    </DetailsCard>
  )
}

function getNoteName(file: unknown): string {
  if (typeof file === "string") return file
  // `path` goes before `name`. If neither is a string, the entry is listed as its JSON, such as
  // {"size":3}.
  const name = isObject(file) && (file["path"] ?? file["name"])
  return typeof name === "string" ? name : JSON.stringify(file)
}
