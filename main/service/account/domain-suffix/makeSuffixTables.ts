import { domainToASCII } from "node:url"
import { hashLabel, type SuffixTables } from "./SuffixTrie.ts"

interface Branch {
  isRule: boolean
  readonly byLabel: Map<string, Branch>
}

/**
 * Tables of the rules of the Public Suffix List, such as "co.uk", "*.ck" and "!www.ck". Branches that
 * look the same are one node, so that 9,000 rules need about 600 nodes.
 */
export function makeSuffixTables(rules: readonly string[]): SuffixTables {
  const nodes = new Map<string, number>()
  const nodeFlags: number[] = []
  const edgeStart = [0]
  const edgeLength: number[] = []
  const childNode: number[] = []
  let labelText = ""

  function addNode({ isRule, byLabel }: Branch): number {
    const edges = [...byLabel]
      .map(([label, child]) => ({ label, hash: hashLabel(label), child: addNode(child) }))
      .toSorted((a, b) => a.hash - b.hash)
    const looks = JSON.stringify([isRule, edges])
    const known = nodes.get(looks)
    if (known !== undefined) return known
    const node = nodeFlags.push(isRule ? 1 : 0) - 1
    for (const { label, child } of edges) {
      edgeLength.push(label.length)
      childNode.push(child)
      labelText += label
    }
    edgeStart.push(edgeLength.length)
    nodes.set(looks, node)
    return node
  }

  const rulesRoot = addNode(growTrie(rules.filter((rule) => !isException(rule))))
  const exceptions = rules.filter(isException).map((rule) => rule.slice(1))
  const exceptionsRoot = addNode(growTrie(exceptions))
  return { rulesRoot, exceptionsRoot, nodeFlags, edgeStart, edgeLength, childNode, labelText }
}

const isException = (rule: string): boolean => rule.startsWith("!")

function growTrie(rules: readonly string[]): Branch {
  const root: Branch = { isRule: false, byLabel: new Map() }
  for (const rule of rules) {
    let branch = root
    for (const label of toASCII(rule).split(".").toReversed()) {
      const next = branch.byLabel.get(label) ?? { isRule: false, byLabel: new Map() }
      branch.byLabel.set(label, next)
      branch = next
    }
    branch.isRule = true
  }
  return root
}

function toASCII(rule: string): string {
  return rule.startsWith("*.") ? `*.${domainToASCII(rule.slice(2))}` : domainToASCII(rule)
}
