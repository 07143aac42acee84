/*
 * Checks how animations and transitions are read from slide XML. Small helpers nest into one
 * another to write the timing tree, from a single effect up to the whole "timing" element. The
 * build tests put that tree into a written deck and read it back through `readPptx`, so they cover
 * the whole way from file to builds. The transition tests parse a bare "sld" element, and the last
 * test calls `textUnits` directly.
 */
import { describe, expect, it } from "vitest"
import { elementOf } from "../../../office-files/fixtures/elementOf.ts"
import { group, textBox } from "../../fixtures/deckElements.ts"
import { writeDeck } from "../../fixtures/writeDeck.ts"
import { readPptx } from "../deck/readPptx.ts"
import { parseSlideTransition } from "./parseSlideTransition.ts"
import { textUnits } from "./textUnits.ts"

/**
 * The shape shared by click groups, sub-groups and effects: a "par" whose "cTn" has a start delay.
 * Only the attributes, the delay and the content tell the three levels apart.
 */
const par = (attributes: string, delay: string | number, content: string) =>
  `<p:par><p:cTn ${attributes}><p:stCondLst><p:cond delay="${delay}"/></p:stCondLst>${content}</p:cTn></p:par>`
const list = (...content: string[]) => `<p:childTnLst>${content.join("")}</p:childTnLst>`

/** One effect as PowerPoint writes it; it plays `content`, or fades the target within 500 ms. */
const effect = (attributes: string, content = fade(), { delay = 0, iterate = "" } = {}) =>
  par(attributes, delay, `${iterate}${list(content)}`)
/**
 * The part that behaviours have in common: duration, target and, in `more`, the attribute names.
 * Shape 2 is the text box that `slideOf` writes.
 */
const common = (duration: string | number, more = "", target = `<p:spTgt spid="2"/>`) =>
  `<p:cBhvr><p:cTn dur="${duration}"/><p:tgtEl>${target}</p:tgtEl>${more}</p:cBhvr>`
const fade = (target?: string) =>
  `<p:animEffect filter="fade">${common(500, "", target)}</p:animEffect>`

/** A click group with a sub-group for each list of effects. */
const clickGroup = (...subGroups: (readonly [delay: number, ...effects: string[]])[]) =>
  par(
    "",
    "indefinite",
    list(...subGroups.map(([delay, ...effects]) => par("", delay, list(...effects))))
  )
/**
 * The sequence for clicks on a certain shape stands first and holds an effect of its own. No test
 * expects that effect, so a reader that took the first sequence, or all of them, would fail.
 */
const timing = (...groups: string[]) =>
  `<p:timing><p:tnLst><p:par><p:cTn nodeType="tmRoot">${list(
    `<p:seq><p:cTn nodeType="interactiveSeq">${list(clickGroup([0, effect("")]))}</p:cTn></p:seq>`,
    `<p:seq><p:cTn nodeType="mainSeq">${list(...groups)}</p:cTn></p:seq>`
  )}</p:cTn></p:par></p:tnLst></p:timing>`

/**
 * Nine letters and five words in three paragraphs. The "𝒹" takes two UTF-16 units, so counting by
 * `length` would find a letter too many.
 */
const TEXT = "ab c\n𝒹ef\ngh i"
/**
 * The text box sits inside a group, so its builds are found only if the search for a target goes
 * down into groups.
 */
const slideOf = (more: string) =>
  readPptx(
    writeDeck({ slides: [{ shapes: [group([textBox(TEXT, { id: 2 })], { id: 3 })], more }] })
  ).slides[0]!
/**
 * A slide without builds has no `builds` at all, which the tests here treat as an empty list.
 */
const buildsOf = (...groups: string[]) => slideOf(timing(...groups)).builds ?? []
const buildOf = (...options: Parameters<typeof effect>) =>
  buildsOf(clickGroup([0, effect(...options)]))[0]

/**
 * The Choice holds one effect and the Fallback a main sequence without any. A result of 1
 * therefore means that the Choice was read, and undefined that the Fallback was.
 */
const buildsInChoice = (requires: string) => {
  const [newer, older] = [timing(clickGroup([0, effect("")])), timing()]
  return slideOf(
    `<mc:AlternateContent xmlns:mc="m" xmlns:p14="http://schemas.microsoft.com/office/powerpoint/2010/main" xmlns:n="new"><mc:Choice Requires="${requires}">${newer}</mc:Choice><mc:Fallback>${older}</mc:Fallback></mc:AlternateContent>`
  ).builds?.length
}

describe("steps", () => {
  it("begin with a click, and what follows by itself comes after what is playing", () => {
    const click = `nodeType="clickEffect"`
    const after = `nodeType="afterEffect"`
    // Nine effects go in and eight builds come out, because the one aimed at the slide itself has
    // nothing to play. The first group begins with an "afterEffect", so it needs no click and
    // belongs to step 0.
    const builds = buildsOf(
      clickGroup([0, effect(after), effect("", fade(), { delay: 100 })]),
      clickGroup([0, effect(click)], [500, effect(after), effect(`nodeType="withEffect"`)]),
      clickGroup([0, effect(after)]),
      // Without a target there's nothing to play, yet it is a click.
      clickGroup([0, effect(click, fade("<p:sldTgt/>")), effect("")]),
      clickGroup([0, effect("")])
    )
    // The third group doesn't start with a click, so it stays in step 1 and begins when the second
    // has ended, at 500 + 500 = 1000 ms. The fourth raises the step to 2 through its unplayable
    // click. The fifth names no trigger, and the first effect of a group then counts as a click.
    expect(builds.map(({ step, delayMs, durationMs }) => [step, delayMs, durationMs])).toEqual([
      [0, 0, 500],
      [0, 100, 500],
      [1, 0, 500],
      [1, 500, 500],
      [1, 500, 500],
      [1, 1000, 500],
      [2, 0, 500],
      [3, 0, 500]
    ])
  })

  it("are found where a newer form of them stands", () => {
    expect([buildsInChoice("p14"), buildsInChoice("n")]).toEqual([1, undefined])
  })
})

// A paragraph range that runs backwards or has a fraction falls back to the whole shape. A
// background mark wins over a paragraph range beside it.
it.each([
  { target: `<p:spTgt spid="2"/>`, is: { kind: "shape" } },
  {
    target: `<p:spTgt spid="2"><p:txEl><p:pRg st="0" end="0"/></p:txEl></p:spTgt>`,
    is: { kind: "paragraphs", start: 0, end: 0 }
  },
  {
    target: `<p:spTgt spid="2"><p:txEl><p:pRg st="2" end="1"/></p:txEl></p:spTgt>`,
    is: { kind: "shape" }
  },
  {
    target: `<p:spTgt spid="2"><p:txEl><p:pRg st="0.5" end="1"/></p:txEl></p:spTgt>`,
    is: { kind: "shape" }
  },
  {
    target: `<p:spTgt spid="2"><p:bg/><p:txEl><p:pRg st="0" end="1"/></p:txEl></p:spTgt>`,
    is: { kind: "background" }
  }
])("$target animates: $is", ({ target, is }) => {
  expect(buildOf("", fade(target))?.target).toEqual({ nodeId: "2", ...is })
})

// Fly with a subtype that gives no edge becomes "appear", as does an unknown preset. Preset 23
// with subtype 16 shows that the class matters too: `from` is 0 for an entrance and 4 for an exit.
it.each([
  { preset: ["entr", 1, 0], effect: { kind: "appear" } },
  { preset: ["exit", 10, 0], effect: { kind: "fade" } },
  { preset: ["entr", 2, 12], effect: { kind: "fly", edge: "bottom-left" } },
  { preset: ["entr", 2, 5], effect: { kind: "appear" } },
  { preset: ["entr", 42, 1], effect: { kind: "float", edge: "bottom" } },
  { preset: ["entr", 22, 8], effect: { kind: "wipe", edge: "left" } },
  { preset: ["entr", 16, 21], effect: { kind: "split", orientation: "vertical", direction: "in" } },
  { preset: ["entr", 23, 16], effect: { kind: "zoom", from: 0, origin: "shape", fade: false } },
  { preset: ["exit", 23, 16], effect: { kind: "zoom", from: 4, origin: "shape", fade: false } },
  { preset: ["exit", 53, 544], effect: { kind: "zoom", from: 0, origin: "slide", fade: true } },
  { preset: ["entr", 999, 0], effect: { kind: "appear" } }
])("the preset $preset is $effect", ({ preset: [presetClass, id, subtype], effect: expected }) => {
  const attributes = `presetClass="${presetClass}" presetID="${id}" presetSubtype="${subtype}"`
  expect(buildOf(attributes)?.effect).toEqual(expected)
})

// Five words start 100 ms apart, so the last begins at 400 ms and ends at 900. A percentage is in
// thousandths and refers to the effect's length: 10000 is 10%, hence 50 of 500 ms. An interval of
// 0 or a missing type leaves the text in one piece.
it.each([
  // The last of nine letters starts after 400 ms and takes its 500.
  { iterate: `type="lt"><p:tmPct val="10000"/>`, by: "letter", intervalMs: 50, durationMs: 900 },
  { iterate: `type="wd"><p:tmAbs val="100"/>`, by: "word", intervalMs: 100, durationMs: 900 },
  { iterate: `type="lt"><p:tmAbs val="0"/><p:tmPct val="10000"/>`, durationMs: 500 },
  { iterate: `><p:tmPct val="10000"/>`, durationMs: 500 }
])("texts build by $iterate", ({ iterate, durationMs, ...iteration }) => {
  // Each `iterate` value continues the opening tag, which is why it begins with attributes or with
  // the closing bracket.
  const build = buildOf("", fade(), { iterate: `<p:iterate ${iterate}</p:iterate>` })
  expect(build?.durationMs).toBe(durationMs)
  expect(build?.iterate).toEqual(
    iteration.by && { ...iteration, durationMs: 500, backwards: false }
  )
})

// Both the "set" and the "animEffect" state an opacity, and only the 0.5 of the first is expected.
// The spaces around the attribute name must not hide it.
it("reads emphasis with the passes of its behaviours, and each fade once", () => {
  const opacity = `<p:attrNameLst><p:attrName> style.opacity </p:attrName></p:attrNameLst>`
  const build = buildOf(
    `presetClass="emph" repeatCount="3000"`,
    `<p:animScale><p:cBhvr><p:cTn dur="400" repeatCount="2000" autoRev="1"><p:stCondLst><p:cond delay="100"/></p:stCondLst></p:cTn><p:tgtEl><p:spTgt spid="2"/></p:tgtEl></p:cBhvr><p:by x="150000"/></p:animScale>
     <p:animRot by="5400000">${common("indefinite")}</p:animRot>
     <p:set>${common("indefinite", opacity)}<p:to><p:strVal val="0.5"/></p:to></p:set>
     <p:animEffect filter="image" prLst="opacity: 0.4">${common("indefinite")}</p:animEffect>`
  )
  // A behaviour of "indefinite" length counts as 0 ms, so it adds nothing to the build's duration.
  const once = { delayMs: 0, durationMs: 0, repeat: 1, autoReverse: false }
  // Two repeats, each played forth and back, make four passes of 400 ms. With the delay of 100
  // that is 1700 ms, and the effect's own three repeats make it 5100.
  expect(build).toMatchObject({ presetClass: "emphasis", durationMs: (100 + 400 * 4) * 3 })
  expect(build?.emphasis).toEqual({
    repeat: 3,
    autoReverse: false,
    behaviours: [
      {
        change: { kind: "scale", x: 1.5, y: 1 },
        delayMs: 100,
        durationMs: 400,
        repeat: 2,
        autoReverse: true
      },
      { change: { kind: "rotate", degrees: 90 }, ...once },
      { change: { kind: "opacity", opacity: 0.5 }, ...once }
    ]
  })
})

// Lower-case commands count from the current point, and further pairs repeat the command: from
// 0.5,0.5 the two lines end at 0.75,0.5 and 0.75,0.75. "E" adds no command. A missing coordinate,
// an unknown command or an empty path gives no path at all, not the part read so far.
it.each([
  {
    path: "M 0 0 L 0.25 -4.1E-6 C 0 0 1 0 1 1 Z E",
    commands: [
      { kind: "move", x: 0, y: 0 },
      { kind: "line", x: 0.25, y: -4.1e-6 },
      { kind: "curve", x1: 0, y1: 0, x2: 1, y2: 0, x: 1, y: 1 },
      { kind: "close" }
    ]
  },
  {
    path: "m 0.5,0.5 l 0.25 0 0 0.25",
    commands: [
      { kind: "move", x: 0.5, y: 0.5 },
      { kind: "line", x: 0.75, y: 0.5 },
      { kind: "line", x: 0.75, y: 0.75 }
    ]
  },
  { path: "M 0 0 L 0.25" },
  { path: "M 0 0 Q 1 1" },
  { path: "" }
])("moves along $path", ({ path, commands }) => {
  const move = `<p:animMotion path="${path}" pathEditMode="relative">${common(2000)}</p:animMotion>`
  expect(buildOf(`presetClass="path"`, move)?.path).toEqual(
    commands && { commands, editMode: "relative" }
  )
})

/**
 * The Fallback is a slow fade, so a result of "fade" with 1000 ms shows that the Choice was passed
 * over.
 */
const alternate = (choice: string, requires = "p14") =>
  `<mc:AlternateContent><mc:Choice Requires="${requires}">${choice}</mc:Choice><mc:Fallback><p:transition spd="slow"><p:fade/></p:transition></mc:Fallback></mc:AlternateContent>`

describe("transitions", () => {
  const onClick = { advanceOnClick: true }

  // A transition that stands directly in the slide wins over an alternate one, even when it is
  // empty. An effect without a reader leads to the Fallback although its namespace is understood.
  // A negative `advTm` is left out of the result.
  it.each([
    {
      xml: `<p:transition advTm="3000" advClick="0"><p:wipe dir="d"/></p:transition>`,
      is: {
        kind: "wipe",
        direction: "d",
        durationMs: 500,
        advanceOnClick: false,
        advanceAfterMs: 3000
      }
    },
    {
      xml: `<p:transition spd="med" advTm="-1"><p:sndAc/><p:split orient="vert"/></p:transition>`,
      is: { kind: "split", orientation: "vert", direction: "out", durationMs: 750, ...onClick }
    },
    {
      xml: `<p:transition/>${alternate("<p:transition><p:cut/></p:transition>")}`,
      is: { kind: "none", durationMs: 500, ...onClick }
    },
    {
      xml: alternate(
        `<p:transition spd="slow" p14:dur="2500"><p:wheel spokes="8"/></p:transition>`
      ),
      is: { kind: "wheel", spokes: 8, durationMs: 2500, ...onClick }
    },
    {
      xml: alternate(`<p:transition p14:dur="2500"><p14:vortex dir="r"/></p:transition>`),
      is: { kind: "fade", throughBlack: false, durationMs: 1000, ...onClick }
    },
    {
      xml: alternate("<p:transition><p:cut/></p:transition>", "p15"),
      is: { kind: "fade", throughBlack: false, durationMs: 1000, ...onClick }
    },
    { xml: "", is: undefined }
  ])("$xml", ({ xml, is }) => {
    expect(parseSlideTransition(elementOf(`<p:sld><p:cSld/>${xml}</p:sld>`))).toEqual(is)
  })
})

// Each of 20,000 builds asks for the letters from its own paragraph to the end. Counting afresh
// each time would visit some 200 million paragraphs.
it("counts the letters of a long text once, however many builds ask", () => {
  const paragraphs = Array.from({ length: 20_000 }, () => ({
    runs: [{ kind: "textRun" as const, text: "ab c" }]
  }))
  const shapes = [{ kind: "shape" as const, nodeId: "2", textBody: { paragraphs } }]
  let letters = 0
  for (let start = 0; start < 20_000; start++) {
    letters += textUnits(shapes, { kind: "paragraphs", nodeId: "2", start, end: 1e9 }, "letter")
  }
  // Each paragraph has three letters, and the ranges are 20,000, 19,999 and so on down to 1
  // paragraph long. An `end` far past the last paragraph must count just those that exist.
  expect(letters).toBe((3 * 20_000 * 20_001) / 2)
})
