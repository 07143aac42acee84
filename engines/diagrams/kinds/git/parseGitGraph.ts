/*
 * Reads a Git graph line by line into a list of commits whose parents are indices into that same
 * list. The first line gives the direction; a later one is a title or a command, carried out on
 * the current branch. Three maps in parseGitGraph hold the state between lines: the last commit of
 * each branch, the commits by id, and the rank of each branch. A commit can point only at ones
 * added before it, so source order matters and a parent's index is below its child's.
 */
import { readSettings } from "../../source/DiagramConfig.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readNumber } from "../../source/readNumber.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { errorAt, readSourceLines, type SourceLine } from "../../source/SourceLines.ts"

export interface Commit {
  /** Absent when the source gives none. */
  readonly id: string | undefined
  readonly branch: string
  readonly kind: "normal" | "reverse" | "highlight" | "merge" | "cherry-pick"
  readonly tags: readonly string[]
  /** Indices of what it follows. */
  readonly parents: readonly number[]
}

export interface GitGraph extends DiagramTexts {
  readonly direction: "LR" | "TB" | "BT"
  readonly branches: readonly string[]
  readonly commits: readonly Commit[]
  readonly showsBranches: boolean
  readonly showsIds: boolean
}

const command = /^(commit|branch|checkout|switch|merge|cherry-pick)\b\s*(.*)$/
const option = /\b(\w+)\s*:\s*(?:"([^"]*)"|(\S+))/g

export function parseGitGraph(source: PreparedSource): GitGraph {
  const { rest, texts } = readTexts(source)
  const settings = readSettings(source.config, "gitGraph")
  const main = typeof settings["mainBranchName"] === "string" ? settings["mainBranchName"] : "main"
  const [first, ...lines] = readSourceLines(rest)
  const direction = /^gitGraph(?:\s+(LR|TB|BT))?\s*:?$/.exec(first!.text)
  if (!direction) throw errorAt(first!, "A Git graph goes LR, TB or BT.")
  const commits: Commit[] = []
  const byId = new Map<string, number>()
  /** The last commit of each branch; a new one has that of the branch it came from. */
  const heads = new Map<string, number | undefined>([[main, undefined]])
  const orders = new Map<string, number>([
    [main, readNumber(String(settings["mainBranchOrder"])) ?? 0]
  ])
  let current = main
  let heading = source.title

  const add = (line: SourceLine, commit: Omit<Commit, "branch">) => {
    if (commit.id !== undefined && byId.has(commit.id)) {
      throw errorAt(line, `There is a commit "${commit.id}" already.`)
    }
    // push returns the new length, so the first commit gets index 0. The head then moves on, which
    // makes this commit the parent of the next one on the branch.
    const index = commits.push({ ...commit, branch: current }) - 1
    if (commit.id !== undefined) byId.set(commit.id, index)
    heads.set(current, index)
  }

  for (const line of lines) {
    const [, word, body = ""] = command.exec(line.text) ?? []
    const named = /^title\s+(.*)$/.exec(line.text)?.[1]
    if (named) {
      heading = named
      continue
    }
    if (!word) throw errorAt(line, "This is no command of a Git graph.")
    const { name, options } = readOptions(body)
    const tags = options.get("tag") ?? []
    const [id] = options.get("id") ?? []
    const head = heads.get(current)
    // Index 0 is a real head, so the test is against undefined and not for truth. A branch without
    // commits gives no parent.
    const before = head === undefined ? [] : [head]
    switch (word) {
      case "commit": {
        const type = options.get("type")?.[0]?.toLowerCase()
        const kind = type === "reverse" || type === "highlight" ? type : "normal"
        add(line, { id, kind, tags, parents: before })
        break
      }
      case "branch":
        // A branch without commits is in the map with an undefined head, so has must be asked
        // here, not get.
        if (heads.has(name)) throw errorAt(line, `There is a branch "${name}" already.`)
        heads.set(name, head)
        // Without an order of its own a branch ranks by the count so far: the first one made after
        // the main branch gets 1, the next 2.
        orders.set(name, readNumber(options.get("order")?.[0] ?? "") ?? orders.size)
        current = name
        break
      case "checkout":
      case "switch":
        if (!heads.has(name)) throw errorAt(line, `There is no branch "${name}".`)
        current = name
        break
      case "merge": {
        // An unknown branch and one without commits both give undefined, so one error serves both.
        const other = heads.get(name)
        if (other === undefined)
          throw errorAt(line, `There is nothing on a branch "${name}" to merge.`)
        add(line, { id, kind: "merge", tags, parents: [...before, other] })
        break
      }
      case "cherry-pick": {
        // Here the id names the commit to pick. The new commit gets none, as add would refuse the
        // same id twice.
        const picked = byId.get(id ?? "")
        if (picked === undefined) throw errorAt(line, `There is no commit "${id ?? ""}" to pick.`)
        const label = tags.length > 0 ? tags : [`cherry-pick: ${id}`]
        add(line, { id: undefined, kind: "cherry-pick", tags: label, parents: [...before, picked] })
      }
    }
  }
  // The title is known only after the last line. Branches of equal rank stay in the order they
  // were made, since the sort is stable.
  return {
    ...texts(heading),
    commits,
    direction: (direction[1] ?? "LR") as GitGraph["direction"],
    branches: [...heads.keys()].toSorted((a, b) => orders.get(a)! - orders.get(b)!),
    showsBranches: settings["showBranches"] !== false,
    showsIds: settings["showCommitLabel"] !== false
  }
}

/** A name, and options such as `id: "x"`, some of which may come twice. */
function readOptions(body: string) {
  const options = new Map<string, string[]>()
  // Each option is cut out and what stays is the name: feature order: 2 gives the name feature and
  // order ["2"]. A second tag joins the list of the first.
  const rest = body.replace(option, (_, key: string, quoted: string | undefined, plain = "") => {
    const values = options.get(key)
    if (values) values.push(quoted ?? plain)
    else options.set(key, [quoted ?? plain])
    return ""
  })
  return { name: rest.trim().replace(/^"(.*)"$/, "$1"), options }
}
