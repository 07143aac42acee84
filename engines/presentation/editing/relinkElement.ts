/*
 * Rewrites the relationship ids in an element and all below it, so that they hold in another part.
 * The element is changed in place, and the returned graph has the relationships that the new ids
 * need.
 */
import {
  addPartRelationship,
  type EditableElement,
  nextRelationshipId,
  type PackageGraph,
  type PartPath,
  type Relationship,
  relationshipsOf,
  relativeTarget,
  resolveInternalRelationshipTarget
} from "../../office-files/index.ts"
import { isLinkAttribute } from "../writing/setLink.ts"

/**
 * Lets an element of one part name the same pictures, charts and pages from another part. It still stands in the
 * part that it comes from, or a copy of that.
 */
export function relinkElement(
  graph: PackageGraph,
  element: EditableElement,
  from: PartPath,
  to: PartPath
): PackageGraph {
  const links = relationshipsOf(graph.relationships, from)
  // From old id to new, so a link that is used several times is looked up or added once.
  const fresh = new Map<string, string>()
  let linked = graph
  const visit = (one: EditableElement): void => {
    for (const name of one.attributeNames) {
      const link = isLinkAttribute(one, name) && links.find(({ id }) => id === one.get(name))
      if (!link) continue
      if (!fresh.has(link.id)) {
        // The search is in the graph as it grows, so two old links with the same target share one
        // new relationship.
        const known = relationshipsOf(linked.relationships, to).find((other) =>
          leadsAlike(link, from, other, to)
        )
        const id = known?.id ?? nextRelationshipId(linked, to)
        if (!known)
          linked = addPartRelationship(linked, to, {
            ...link,
            id,
            target: targetFrom(to, link, from)
          })
        fresh.set(link.id, id)
      }
      // Old ids may mean something else in the new part, so even a reused relationship needs its
      // id written here.
      one.set(name, fresh.get(link.id))
    }
    for (const child of one.elements) visit(child)
  }
  visit(element)
  return linked
}

const leadsAlike = (
  link: Relationship,
  from: PartPath,
  other: Relationship,
  to: PartPath
): boolean =>
  other.type === link.type &&
  (other.targetMode === "External") === (link.targetMode === "External") &&
  other.target === targetFrom(to, link, from)

function targetFrom(to: PartPath, link: Relationship, from: PartPath): string {
  const target = resolveInternalRelationshipTarget(from, link)
  // Targets are relative to the part that names them. One that leads to no part in the package,
  // such as a web address, stays as written.
  return target === undefined ? link.target : relativeTarget(to, target)
}
