/*
 * Draws a parsed git graph as SVG, with commits along one axis and a lane for each branch on the
 * other. Labels are measured first, since their sizes set both the steps between commits and the
 * gaps between lanes. The lists of labels, steps and places run parallel to the commits, and those
 * of names and lanes to the branches, so an index holds across them. Lines and dots are collected
 * apart and joined at the end.
 */
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLabel, renderLeftAlignedLabel } from "../../svg/renderLabel.ts"
import { seriesColor, seriesGround } from "../../svg/seriesColor.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { TextStyle } from "../../text/TextStyle.ts"
import type { DiagramKind } from "../kinds.ts"
import { parseGitGraph, type Commit, type GitGraph } from "./parseGitGraph.ts"

export const gitKind: DiagramKind = {
  keyword: /^gitGraph(?![\w-])/,
  render: (source, options) => renderGitGraph(parseGitGraph(source), options)
}

/**
 * Of a commit's circle; texts above and below keep their distance from it.
 */
const radius = 7
/**
 * The smallest distance between neighbouring commits, whatever their texts.
 */
const leastStep = 40

interface Place {
  readonly x: number
  readonly y: number
}

function renderGitGraph(graph: GitGraph, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const measure = (text: string, factor = 0.75, style = 0) =>
    measureLabel(text, { measurer, size: fontSize * factor, limit: 160, style })
  const { commits, branches, direction } = graph
  // Level graphs run to the right with lanes below each other. The others run down, or up for
  // "BT", with lanes side by side.
  const isLevel = direction === "LR"
  // Hidden or absent ids are measured as empty texts, which keeps the indices aligned.
  const ids = commits.map(({ id }) => measure(graph.showsIds ? (id ?? "") : ""))
  const tags = commits.map((commit) => measure(commit.tags.join(" · "), 0.6875))
  const names = branches.map((branch) =>
    measure(graph.showsBranches ? branch : "", 0.8125, TextStyle.bold)
  )

  // Texts stand below and above their commit, or beside it, and never reach into the next.
  const textSize = (index: number) =>
    isLevel
      ? Math.max(ids[index]!.width, tags[index]!.width + 12)
      : ids[index]!.height + tags[index]!.height
  // Each text takes half its size on either side of its commit. Level texts 60 and 40 wide need 50
  // and a gap of 14, so 64.
  const steps = commits.map((_, index) =>
    index === 0 ? 0 : Math.max(leastStep, (textSize(index - 1) + textSize(index)) / 2 + 14)
  )
  /** How far the texts of a commit reach to each side of it, along a level graph. */
  const halfText = (index: number) => (isLevel && commits[index] ? textSize(index) / 2 : 0)
  const lanes = placeLanes(graph, ids, tags, names, isLevel)
  /** What long names take above the graph, which has room for one line. */
  const headRoom = isLevel
    ? 0
    : names.reduce((most, { height, lineHeight }) => Math.max(most, height - lineHeight), 0)
  // Level graphs have the names in a column on the left, and the lanes begin behind it.
  const nameRoom = names.reduce((most, { width }) => Math.max(most, width + 34), 0)
  let along = isLevel ? nameRoom + 16 + halfText(0) : 56 + headRoom
  // A running sum that changes `along`. The first step is 0, and afterwards `along` is the
  // position of the last commit, which the lines below depend on.
  const alongs = steps.map((step) => (along += step))
  const end = along + 24
  const places = commits.map(({ branch }, index): Place => {
    const lane = lanes[branches.indexOf(branch)]!
    if (isLevel) return { x: alongs[index]!, y: lane }
    // "BT" mirrors the positions. Commits at 56 and 96 give an end of 120 and land at 80 and 40,
    // so the first is lowest.
    return { x: lane, y: direction === "BT" ? end + 16 - alongs[index]! : alongs[index]! }
  })

  // Lines are painted before dots, so that no line crosses a commit or a name.
  let [lines, dots] = ["", ""]
  for (const [index, lane] of lanes.entries()) {
    const name = names[index]!
    const start = isLevel ? nameRoom : direction === "BT" ? 40 : 40 + headRoom
    const way = isLevel ? `M${n(start)} ${n(lane)}H${n(end)}` : `M${n(lane)} ${n(start)}V${n(end)}`
    lines += `<path d="${way}" stroke="var(--_b)" stroke-dasharray="3 4"/>`
    // Without a name there is no box, but the lane still has its dashed line.
    if (name.width === 0) continue
    const [x, y] = isLevel
      ? [(name.width + 16) / 2, lane]
      : [lane, direction === "BT" ? end + 16 - headRoom / 2 : 16 + headRoom / 2]
    const box = `x="${n(x - name.width / 2 - 8)}" y="${n(y - name.height / 2 - 3)}"`
    const size = `width="${n(name.width + 16)}" height="${n(name.height + 6)}"`
    dots +=
      `<rect ${box} ${size} rx="4" fill="${seriesGround(index)}"/>` +
      renderLabel(name, x, y, ' fill="var(--_g)"')
  }
  for (const [index, commit] of commits.entries()) {
    const to = places[index]!
    // Parents are indices into the commits. The first continues or opens the branch, and further
    // ones are merged or picked from elsewhere.
    for (const [order, parent] of commit.parents.entries()) {
      // What is merged or branched off keeps the colour of the side that it comes from or goes to.
      const isOther = order > 0
      const owner = isOther ? commits[parent]!.branch : commit.branch
      const dashes = commit.kind === "cherry-pick" && isOther ? ' stroke-dasharray="3 3"' : ""
      const color = seriesColor(branches.indexOf(owner))
      // In a level graph a merge runs along the parent's lane and then across, while a new branch
      // crosses first and runs along its own lane.
      lines += `<path d="${drawWay(places[parent]!, to, isLevel && isOther)}" stroke="${color}" stroke-width="2.5"${dashes}/>`
    }
    dots += renderCommit(commit, to, seriesColor(branches.indexOf(commit.branch)))
    dots += renderTexts(to, ids[index]!, tags[index]!, isLevel)
  }
  // The last lane has no neighbour to make room for it, so its texts are added here.
  const depth = lanes.at(-1)! + (isLevel ? Math.max(40, roomFor(ids)) : lastRoom(graph, ids, tags))
  // The text of the last commit may reach further than the lane does.
  const size = isLevel
    ? { width: Math.max(end, along + halfText(commits.length - 1)), height: depth }
    : { width: depth, height: end + 32 }
  const body = `<g fill="none">${lines}</g>${dots}`
  return finishDrawing({ kind: "git", content: body, ...size }, graph, options)
}

/** From a commit to the far end of the tallest text above or below it. */
const roomFor = (labels: readonly MeasuredLabel[]): number =>
  labels.reduce((most, { height }) => Math.max(most, height + radius + 8), 0)

/** A lane has room for the texts of its commits: above and below them, or beside them. */
function placeLanes(
  { branches, commits }: GitGraph,
  ids: readonly MeasuredLabel[],
  tags: readonly MeasuredLabel[],
  names: readonly MeasuredLabel[],
  isLevel: boolean
): readonly number[] {
  const [above, below] = [roomFor(tags), roomFor(ids)]
  // The first lane needs room on its outer side: for tags in a level graph, for half its name
  // otherwise.
  let at = isLevel ? Math.max(32, above) : (names[0]?.width ?? 0) / 2 + 12
  return branches.map((branch, index) => {
    const place = at
    const texts = commits.flatMap((commit, order) =>
      commit.branch === branch ? [ids[order]!.width, tags[order]!.width] : []
    )
    // Texts start 16 to the right of the commit, and the rest of the 28 covers the padding of a
    // tag.
    const room = Math.max(0, ...texts) + 28
    // Names are centred on their lanes, so half of each neighbour counts: widths of 60 and 40 need
    // 50 and a gap of 28.
    const next = ((names[index]?.width ?? 0) + (names[index + 1]?.width ?? 0)) / 2 + 28
    // Every level lane gets the same gap, while upright ones differ with their texts and names.
    at += isLevel ? Math.max(58, above + below) : Math.max(room, next, 40)
    return place
  })
}

/**
 * Considers only commits of the last branch, as the gaps between lanes already hold the texts of
 * the others.
 */
const lastRoom = (
  { branches, commits }: GitGraph,
  ids: readonly MeasuredLabel[],
  tags: readonly MeasuredLabel[]
): number =>
  commits.reduce(
    (most, { branch }, index) =>
      branch === branches.at(-1)
        ? Math.max(most, ids[index]!.width + 24, tags[index]!.width + 34)
        : most,
    48
  )

/** With one round corner. Along its lane first, or across to the other. */
function drawWay(from: Place, to: Place, levelFirst: boolean): string {
  const start = `M${n(from.x)} ${n(from.y)}`
  // Within a lane, or between commits at the same height, there is no corner to round.
  if (from.x === to.x || from.y === to.y) return `${start}L${n(to.x)} ${n(to.y)}`
  const [dx, dy] = [to.x - from.x, to.y - from.y]
  // The radius shrinks when the ends are close, or the curve would overshoot them. From 0,0 to
  // 40,60 and not level first, the line goes to 0,48, curves around 0,60 to 12,60 and runs on to
  // 40,60.
  const r = Math.min(12, Math.abs(dx), Math.abs(dy))
  const [signX, signY] = [Math.sign(dx), Math.sign(dy)]
  const corner = levelFirst ? { x: to.x, y: from.y } : { x: from.x, y: to.y }
  const before = levelFirst
    ? `${n(corner.x - signX * r)} ${n(corner.y)}`
    : `${n(corner.x)} ${n(corner.y - signY * r)}`
  const after = levelFirst
    ? `${n(corner.x)} ${n(corner.y + signY * r)}`
    : `${n(corner.x + signX * r)} ${n(corner.y)}`
  return `${start}L${before}Q${n(corner.x)} ${n(corner.y)} ${after}L${n(to.x)} ${n(to.y)}`
}

function renderCommit({ kind }: Commit, { x, y }: Place, color: string): string {
  const circle = (size: number, look: string) =>
    `<circle cx="${n(x)}" cy="${n(y)}" r="${size}" ${look}/>`
  const dot = circle(radius, `fill="${color}" stroke="var(--_g)" stroke-width="1.5"`)
  switch (kind) {
    case "highlight": {
      // A square takes the place of the round dot, which this kind leaves out.
      const box = `x="${n(x - 9)}" y="${n(y - 9)}" width="18" height="18" rx="2"`
      return `<rect ${box} fill="${color}" stroke="var(--_g)" stroke-width="1.5"/><rect x="${n(x - 4)}" y="${n(y - 4)}" width="8" height="8" fill="var(--_g)"/>`
    }
    case "reverse":
      return `${dot}<path d="M${n(x - 4)} ${n(y - 4)}l8 8m0-8l-8 8" stroke="var(--_g)" stroke-width="1.75"/>`
    case "merge":
      return dot + circle(3.5, 'fill="var(--_g)"')
    case "cherry-pick":
      return dot + circle(2.5, 'fill="var(--_g)"')
    case "normal":
  }
  // Reached by normal commits, which get no mark on the dot.
  return dot
}

function renderTexts(
  { x, y }: Place,
  id: MeasuredLabel,
  tag: MeasuredLabel,
  isLevel: boolean
): string {
  // Lines of other branches may run past.
  const look = ' fill="var(--_m)" stroke="var(--_g)" stroke-width="3" paint-order="stroke"'
  // The box leaves 6 on either side of the tag and 1 above and below.
  const [tagWidth, tagHeight] = [tag.width + 12, tag.height + 2]
  const tagX = isLevel ? x - tagWidth / 2 : x + 16
  // In a level graph the box floats above the dot; otherwise its lower edge lies just above the
  // middle of the commit.
  const tagY = isLevel ? y - radius - 5 - tagHeight : y - tagHeight - 1
  // With a tag the id moves below the middle, so that the two do not overlap; alone it is centred.
  const idY = tag.width > 0 ? y + 1 : y - id.height / 2
  const below = isLevel
    ? renderLabel(id, x, y + radius + 4 + id.height / 2, look)
    : renderLeftAlignedLabel(id, x + 16, idY, look)
  // An empty tag would otherwise leave a small empty box.
  if (tag.width === 0) return below
  const box = `x="${n(tagX)}" y="${n(tagY)}" width="${n(tagWidth)}" height="${n(tagHeight)}" rx="3"`
  return `${below}<rect ${box} fill="var(--_a)" stroke="var(--_b)"/>${renderLabel(tag, tagX + tagWidth / 2, tagY + tagHeight / 2)}`
}
