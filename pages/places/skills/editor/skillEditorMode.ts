import type { SyncIdentifier } from "../../../base/code-editor/index.ts"

/** A change of a skill that an answer proposes. */
export interface SkillProposal {
  readonly part: { readonly skillId: string; readonly proposedVersion: number }
}

interface LocalDirectory {
  readonly projectId: string | null
  readonly directoryPath: string | null
}

/** What the skill editor has open. */
export type SkillEditorMode =
  /** A new skill. The key names what it begins with. */
  | { readonly type: "create"; readonly initialValuesKey?: number | undefined }
  | ({ readonly type: "local-create" } & LocalDirectory)
  | ({ readonly type: "local-edit"; readonly name: string } & LocalDirectory)
  | { readonly type: "review"; readonly proposal: SkillProposal }
  | { readonly type: "edit"; readonly skillId: string }

/** The same for as long as the same document is open. */
export function getEditorKey(editor: SkillEditorMode): string {
  switch (editor.type) {
    case "create":
      return `create:${editor.initialValuesKey ?? "empty"}`
    case "local-create":
      return `${getLocalKey(editor)}:new`
    case "local-edit":
      return `${getLocalKey(editor)}:${editor.name}`
    case "review":
      return getSkillProposalReviewKey(editor.proposal)
    default:
      return `edit:${editor.skillId}`
  }
}

const getLocalKey = ({ projectId, directoryPath }: LocalDirectory): string =>
  `local:${JSON.stringify([projectId, directoryPath])}`

const getSkillProposalReviewKey = ({ part }: SkillProposal): string =>
  `review:${part.skillId}:${part.proposedVersion}`

interface SkillVersion {
  readonly version?: number | undefined
  readonly metadata: { readonly latestVersion: number }
}

/** Another one makes the code editor take the text that it is given as a new document. */
export function getSkillSyncIdentifier(
  editor: SkillEditorMode,
  skill?: SkillVersion,
  localVersion?: string
): SyncIdentifier {
  switch (editor.type) {
    case "create":
      return { id: "new-skill", origin: "skills", version: editor.initialValuesKey ?? 0 }
    case "local-create":
    case "local-edit":
      return { id: getEditorKey(editor), origin: localVersion ?? "local-skills", version: 0 }
    case "review": {
      const { skillId, proposedVersion } = editor.proposal.part
      return { id: skillId, origin: "skill-proposal-review", version: proposedVersion }
    }
    default: {
      const version = skill?.version ?? skill?.metadata.latestVersion ?? 0
      return { id: editor.skillId, origin: "skills", version }
    }
  }
}
