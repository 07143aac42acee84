/*
 * Checks how stored shares are split into those of people and groups and a single relation for the
 * workspace.
 */
import { expect, it } from "vitest"
import { partitionShares } from "./partitionShares.ts"

/**
 * A share for the whole workspace, with the relation under test.
 */
const workspace = (relation: string) => ({ subject: { workspace: "dairy" }, relation })

it("tells people and groups from the workspace, which has the strongest of its shares", () => {
  const crew = { subject: { groupId: "crew" }, relation: "editor" }
  const idris = { subject: { userId: "idris" }, relation: "not known yet" }
  const principals = [
    { subject: { type: "group", id: "crew", relation: "editor" }, relation: "editor" },
    { subject: { type: "user", id: "idris", relation: "reader" }, relation: "reader" }
  ]
  // Workspace shares stand between the two principals, whose order must survive.
  const partition = (...relations: string[]) =>
    partitionShares([crew, ...relations.map(workspace), idris])
  expect(partition()).toEqual({ principals, workspaceRelation: null })
  expect(partition("not known yet")).toEqual({ principals, workspaceRelation: "reader" })
  // Both orders are tried, since a later viewer must not lower an editor.
  expect(partition("viewer", "editor")).toEqual({ principals, workspaceRelation: "editor" })
  expect(partition("editor", "viewer")).toEqual({ principals, workspaceRelation: "editor" })
})
