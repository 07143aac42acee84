/*
 * Checks, for the kinds of document that the editor can open, the key under which its draft is
 * kept and the identifier that the code editor gets. Each row of the table is one document with
 * both expected results.
 */
import { expect, it } from "vitest"
import { getEditorKey, getSkillSyncIdentifier, type SkillEditorMode } from "./skillEditorMode.ts"

/**
 * The colon in the id shows that the parts of a local key stay apart, as they are written as JSON.
 */
const place = { projectId: "p:1", directoryPath: "/a" }

it.each<[editor: SkillEditorMode, key: string, id: string, origin: string, version: number]>([
  [{ type: "create" }, "create:empty", "new-skill", "skills", 0],
  [{ type: "create", initialValuesKey: 3 }, "create:3", "new-skill", "skills", 3],
  [
    { type: "local-create", ...place },
    'local:["p:1","/a"]:new',
    'local:["p:1","/a"]:new',
    "local-skills",
    0
  ],
  [
    { type: "local-edit", name: "tone", ...place },
    'local:["p:1","/a"]:tone',
    'local:["p:1","/a"]:tone',
    "local-skills",
    0
  ],
  [
    { type: "review", proposal: { part: { skillId: "s", proposedVersion: 4 } } },
    "review:s:4",
    "s",
    "skill-proposal-review",
    4
  ],
  [{ type: "edit", skillId: "s" }, "edit:s", "s", "skills", 7]
])("names the document of %j", (editor, key, id, origin, version) => {
  expect(getEditorKey(editor)).toBe(key)
  // Each row gets this skill, but only "edit" takes the 7 from it. The others get their version
  // from the mode itself, or 0.
  const skill = { metadata: { latestVersion: 7 } }
  expect(getSkillSyncIdentifier(editor, skill)).toEqual({ id, origin, version })
})

it("prefers the version that the skill itself has, and that of a local file", () => {
  const skill = { version: 5, metadata: { latestVersion: 7 } }
  expect(getSkillSyncIdentifier({ type: "edit", skillId: "s" }, skill).version).toBe(5)
  // The version of a local file is a text, so it goes into `origin`, while the numeric version
  // stays 0.
  const local = { type: "local-edit", name: "a", ...place } as const
  expect(getSkillSyncIdentifier(local, undefined, "sha").origin).toBe("sha")
})
