/*
 * Keeps shares and the workspace relation in React state and offers the functions of `ShareData`
 * that change them. Each function first reports a short text to `onChange` and then updates the
 * state, which renders the views again. The given fields are spread last, so a replaced function
 * neither reports nor changes anything here.
 */
import { useState } from "react"
import type { PrincipalShare, ShareData, ShareRelation } from "../discovery/ShareData.ts"

/**
 * One share that is fixed, since it belongs to the owner, and two that can be changed.
 */
export const someShares: readonly PrincipalShare[] = [
  { subject: { type: "user", id: "nora" }, isOwner: true, readOnly: true },
  { subject: { type: "group", id: "crew", relation: "editor" }, relation: "editor" },
  { subject: { type: "user", id: "long", relation: "reader" }, relation: "reader" }
]

interface ExampleThing extends Partial<ShareData> {
  /** Is told of each change. */
  readonly onChange?: (change: string) => void
}

/** A thing that is shared as its own pages would do it, without a service. */
export function useExampleShareData({ onChange, ...fields }: ExampleThing = {}): ShareData {
  const [shares, setShares] = useState(someShares)
  const [workspaceRelation, setWorkspaceRelation] = useState<ShareRelation | null>(null)
  return {
    principalShares: shares,
    currentUserUuid: "nora",
    workspaceRelation,
    availableWorkspaceRelations: ["reader", "editor"],
    updateWorkspaceSharing(relation) {
      // Taking access away is reported as "workspace null".
      onChange?.(`workspace ${relation}`)
      setWorkspaceRelation(relation)
    },
    availableRelations: ["reader", "editor"],
    changeRelation({ id }, oldRelation, newRelation) {
      onChange?.(`${id} ${oldRelation} ${newRelation}`)
      setShares((all) =>
        all.map((share) => (share.subject.id === id ? { ...share, relation: newRelation } : share))
      )
    },
    removeShare({ id }) {
      onChange?.(`${id} removed`)
      setShares((all) => all.filter(({ subject }) => subject.id !== id))
    },
    async addPrincipals(principals, relation) {
      // Several ids are joined by commas, as in "idris,export editor".
      onChange?.(`${principals.map(({ id }) => id).join()} ${relation}`)
      // Added to the latest shares, not those of the render. Being async, the function returns a
      // promise that resolves after this, and the view then goes back.
      setShares((all) => [
        ...all,
        ...principals.map(({ id, kind: type }) => ({ subject: { type, id, relation }, relation }))
      ])
    },
    ...fields
  }
}
