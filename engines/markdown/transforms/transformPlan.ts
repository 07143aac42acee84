import type { MarkdownNode, Root } from "../MarkdownNode.ts"
import { getLongList, NodeList, withChildren } from "../NodeList.ts"
import { areSame, haveSameFields } from "../sameNodes.ts"
import { NodeResults } from "./NodeResults.ts"

/** Nothing, or the child itself: no change. A list takes the child's place node by node. */
export type Replacement = MarkdownNode | readonly MarkdownNode[] | null | undefined

/** Rewrites the children of the named node types; "root" stands for the tree itself. */
export type MarkdownTransform =
  | {
      readonly parentTypes: readonly string[]
      /** Types of the children to look at; all when absent. */
      readonly childTypes?: readonly string[]
      readonly transformChild: (child: MarkdownNode) => Replacement
    }
  | {
      readonly parentTypes: readonly string[]
      /** One node in place of two neighbours. It is the `previous` of the next call. */
      readonly combineAdjacent: (
        previous: MarkdownNode,
        child: MarkdownNode
      ) => MarkdownNode | null | undefined
    }
  | {
      readonly parentTypes: readonly string[]
      /** The same array when nothing changes. */
      readonly transform: (
        children: readonly MarkdownNode[],
        parent: MarkdownNode
      ) => readonly MarkdownNode[]
    }

type Children = readonly MarkdownNode[]
type LongList = NodeList<MarkdownNode>

interface AdjacentResult {
  readonly child: MarkdownNode
  readonly result: MarkdownNode
}

/** One transform, ready to run. Its cache keeps the replacements of nodes that come again. */
export type CompiledMarkdownTransform =
  | {
      readonly kind: "child"
      readonly cache: NodeResults<Replacement> | null
      readonly childTypes: ReadonlySet<string> | null
      readonly transformChild: (child: MarkdownNode) => Replacement
    }
  | {
      readonly kind: "adjacent"
      readonly cache: NodeResults<AdjacentResult> | null
      readonly combineAdjacent: (
        previous: MarkdownNode,
        child: MarkdownNode
      ) => MarkdownNode | null | undefined
    }
  | {
      readonly kind: "children"
      readonly transform: (children: Children, parent: MarkdownNode) => Children
    }

export interface MarkdownTransformPlan {
  readonly transformsByParentType: ReadonlyMap<string, readonly CompiledMarkdownTransform[]>
  /** What became of nodes that may come again; only in a plan for a tree that grows. */
  readonly cache: NodeResults<MarkdownNode> | null
  /** Changed nodes by their first child. */
  readonly changed: NodeResults<MarkdownNode>
}

/** `incremental`: the plan serves one text that is parsed again and again while it grows. */
export function createMarkdownTransformPlan(
  transforms: readonly MarkdownTransform[] | undefined,
  incremental = false
): MarkdownTransformPlan | null {
  if (!transforms || transforms.length === 0) return null
  const transformsByParentType = new Map<string, CompiledMarkdownTransform[]>()
  for (const transform of transforms) {
    const compiled = compileTransform(transform, incremental)
    for (const type of transform.parentTypes) {
      const others = transformsByParentType.get(type)
      if (others) others.push(compiled)
      else transformsByParentType.set(type, [compiled])
    }
  }
  const cache = incremental ? new NodeResults<MarkdownNode>() : null
  return { transformsByParentType, cache, changed: new NodeResults() }
}

function compileTransform(
  transform: MarkdownTransform,
  incremental: boolean
): CompiledMarkdownTransform {
  if ("transformChild" in transform) {
    const { childTypes, transformChild } = transform
    return {
      kind: "child",
      cache: incremental ? new NodeResults() : null,
      childTypes: childTypes ? new Set(childTypes) : null,
      transformChild
    }
  }
  if ("combineAdjacent" in transform) {
    const { combineAdjacent } = transform
    const cache = incremental ? new NodeResults<AdjacentResult>() : null
    return { kind: "adjacent", cache, combineAdjacent }
  }
  return { kind: "children", transform: transform.transform }
}

/**
 * The tree with all transforms applied, from the leaves up: a parent's transforms meet the finished
 * children. What no transform changes stays the same object.
 */
export function applyTransformPlan(root: Root, plan: MarkdownTransformPlan | null): Root {
  return plan ? (transformNode(root, plan) as Root) : root
}

function transformNode(node: MarkdownNode, plan: MarkdownTransformPlan): MarkdownNode {
  // Not read here: the children of a long node are an array only once somebody asks for them.
  if (!("children" in node)) return node
  const known = plan.cache?.get(node)
  if (known) return known
  const list = getLongList(node)
  const result = list ? transformLongNode(node, list, plan) : transformShortNode(node, plan)
  plan.cache?.set(node, result)
  return result
}

function transformShortNode(node: MarkdownNode, plan: MarkdownTransformPlan): MarkdownNode {
  const { children = [] } = node
  const transformed = mapNodes(children, (child) => transformNode(child, plan))
  const changed = applyTransforms(transformed, node, transformsOf(node, plan))
  return changed === children ? node : keepEqual({ ...node, children: changed }, changed, plan)
}

/** What an earlier tree held in place of `node`, or of its `children`, when that says the same. */
function keepEqual(
  node: MarkdownNode,
  children: Children,
  { cache, changed }: MarkdownTransformPlan
): MarkdownNode {
  const [first] = children
  if (!cache || !first) return node
  const known = changed.get(first)
  const areKnown = known?.children && areSame(known.children, children)
  if (areKnown && haveSameFields(known, node)) return known
  const kept = areKnown ? ({ ...node, children: known.children } as MarkdownNode) : node
  changed.set(first, kept)
  return kept
}

function transformsOf(node: MarkdownNode, plan: MarkdownTransformPlan) {
  return plan.transformsByParentType.get(node.type) ?? []
}

function applyTransforms(
  children: Children,
  parent: MarkdownNode,
  transforms: readonly CompiledMarkdownTransform[]
): Children {
  let changed = children
  for (const transform of transforms) {
    if (transform.kind === "child") changed = applyChildTransform(changed, transform)
    else if (transform.kind === "adjacent") changed = applyAdjacentTransform(changed, transform)
    else changed = transform.transform(changed, parent)
  }
  return changed
}

/**
 * The same for a node with many children. What was there in an earlier tree is not read again; only a
 * transform that asks for all children at once gets them.
 */
function transformLongNode(
  node: MarkdownNode,
  list: LongList,
  plan: MarkdownTransformPlan
): MarkdownNode {
  const transforms = transformsOf(node, plan)
  let changed = list.map(plan, (before, nodes) => {
    const children = mapNodes(nodes, (child) => transformNode(child, plan))
    return children === nodes ? null : before.concat(children)
  })
  for (const [index, transform] of transforms.entries()) {
    if (transform.kind === "children") {
      const children = changed.toArray()
      const replaced = transform.transform(children, node)
      if (replaced === children) continue
      const rest = applyTransforms(replaced, node, transforms.slice(index + 1))
      return withChildren(node, NodeList.from(rest))
    }
    changed = changed.map(transform, (before, nodes) => {
      if (transform.kind === "adjacent") return addAdjacentNodes(before, nodes, transform)
      const children = applyChildTransform(nodes, transform)
      return children === nodes ? null : before.concat(children)
    })
  }
  return changed === list ? node : withChildren(node, changed)
}

/** The first of the nodes may combine with the last one before them. */
function addAdjacentNodes(
  before: LongList,
  nodes: Children,
  transform: AdjacentTransform
): LongList | null {
  const last = before.at(before.length - 1)
  const children = last ? [last, ...nodes] : nodes
  const changed = applyAdjacentTransform(children, transform)
  if (changed === children) return null
  const [first, ...others] = changed
  if (!last || !first) return before.concat(changed)
  return (first === last ? before : before.with(before.length - 1, first)).concat(others)
}

type ChildTransform = Extract<CompiledMarkdownTransform, { kind: "child" }>
type AdjacentTransform = Extract<CompiledMarkdownTransform, { kind: "adjacent" }>

function applyChildTransform(children: Children, transform: ChildTransform): Children {
  const { childTypes } = transform
  return mapNodes(children, (child) =>
    childTypes && !childTypes.has(child.type) ? null : evaluateChildTransform(child, transform)
  )
}

function evaluateChildTransform(
  child: MarkdownNode,
  { cache, transformChild }: ChildTransform
): Replacement {
  const known = cache?.get(child)
  if (known !== undefined) return known
  const result = transformChild(child) ?? null
  const replacement = result === child ? null : result
  cache?.set(child, replacement)
  return replacement
}

function applyAdjacentTransform(
  children: Children,
  { cache, combineAdjacent }: AdjacentTransform
): Children {
  let changed: MarkdownNode[] | null = null
  children.forEach((child, index) => {
    const previous = changed ? changed.at(-1) : children[index - 1]
    const known = previous && cache?.get(previous)
    const result =
      known?.child === child ? known.result : previous && combineAdjacent(previous, child)
    if (!previous || !result) {
      changed?.push(child)
      return
    }
    cache?.set(previous, { child, result })
    changed ??= children.slice(0, index)
    changed[changed.length - 1] = result
  })
  return changed ?? children
}

/** Replaces nodes of a list; the list itself comes back when none is replaced. */
export function mapNodes<Node extends MarkdownNode>(
  nodes: readonly Node[],
  replace: (node: Node, index: number) => Node | readonly Node[] | null | undefined
): readonly Node[] {
  let changed: Node[] | null = null
  nodes.forEach((node, index) => {
    const replacement = replace(node, index) ?? node
    if (replacement !== node) changed ??= nodes.slice(0, index)
    if (Array.isArray(replacement)) changed?.push(...replacement)
    else changed?.push(replacement as Node)
  })
  return changed ?? nodes
}
