/*
 * Turns a requirement model into the nodes and edges of a graph. Requirements become nodes first,
 * then elements, each in the order of its map and with the map key as id. Relations become edges
 * one for one, even where an end has no node.
 */
import type { Direction } from "../../graph/Graph.ts"

export interface Requirement {
  readonly name: string
  readonly kind: string
  /**
   * The `id` field as written in the source; maps and relations go by the name instead.
   */
  readonly id: string
  readonly text: string
  readonly risk: string
  readonly verifyMethod: string
  readonly cssStyles: readonly string[]
  readonly classes: readonly string[]
}

export interface RequirementElement {
  readonly name: string
  readonly type: string
  readonly docRef: string
  readonly cssStyles: readonly string[]
  readonly classes: readonly string[]
}

export interface RequirementRelation {
  readonly src: string
  readonly dst: string
  readonly type: string
}

export interface RequirementModel {
  readonly requirements: ReadonlyMap<string, Requirement>
  readonly elements: ReadonlyMap<string, RequirementElement>
  readonly relations: readonly RequirementRelation[]
  readonly direction: Direction
}

/**
 * Exactly one of `requirement` and `element` is set, which tells the two sorts of node apart.
 */
export interface RequirementNode {
  readonly id: string
  readonly requirement: Requirement | undefined
  readonly element: RequirementElement | undefined
  readonly cssStyles: readonly string[]
  /**
   * The class names with a blank between them: ["a", "b"] becomes "a b".
   */
  readonly cssClasses: string
}

export interface RequirementEdge {
  /**
   * Ends with the index of the relation, so two equal relations stay apart as a-b-0 and a-b-1.
   */
  readonly id: string
  /** Absent for a name that is neither a requirement's nor an element's. */
  readonly start: string | undefined
  readonly end: string | undefined
  readonly type: string
  readonly contains: boolean
}

export interface RequirementGraph {
  readonly nodes: readonly RequirementNode[]
  readonly edges: readonly RequirementEdge[]
  readonly direction: Direction
}

/**
 * Compared letter for letter, so it relies on the parser keeping relation types in lower case.
 */
export const CONTAINS = "contains"

export function requirementDiagramToGraph(model: RequirementModel): RequirementGraph {
  const { requirements, elements, relations, direction } = model
  // Gives the name back if a node will carry it, otherwise undefined.
  const known = (name: string) => (requirements.has(name) || elements.has(name) ? name : undefined)
  return {
    nodes: [
      ...Array.from(requirements, ([id, requirement]) => ({
        id,
        requirement,
        element: undefined,
        ...looks(requirement)
      })),
      ...Array.from(elements, ([id, element]) => ({
        id,
        requirement: undefined,
        element,
        ...looks(element)
      }))
    ],
    edges: relations.map(({ src, dst, type }, index) => ({
      id: `${src}-${dst}-${index}`,
      start: known(src),
      end: known(dst),
      type,
      contains: type === CONTAINS
    })),
    direction
  }
}

/**
 * Spread into both sorts of node, so they carry their looks under the same two keys. The list of
 * styles is copied, so a node does not share it with the model. As a constant it exists only once
 * the module has loaded, which is early enough for calls from outside.
 */
const looks = ({ cssStyles, classes }: Requirement | RequirementElement) => ({
  cssStyles: [...cssStyles],
  cssClasses: classes.join(" ")
})
