/*
 * Runs commands on small decks written by hand and looks at the XML of the first slide that comes
 * out. The cases are new shapes that take over the theme's defaults, drawn outlines that are
 * resized, and animations whose shapes are deleted. Each goes through `edit`, which reads,
 * applies, saves and unpacks, while the helpers further down build the timing XML both for the
 * input and for what is expected.
 */
import { strFromU8, strToU8, unzipSync, zipSync } from "fflate"
import { expect, it } from "vitest"
import { shape, textBox } from "../fixtures/deckElements.ts"
import { writeDeck } from "../fixtures/writeDeck.ts"
import { readPptx } from "../reading/deck/readPptx.ts"
import type { EditorCommand } from "./commands/runCommand.ts"
import { createEditorSession } from "./session/EditorSession.ts"

const frame = { offsetX: 1, offsetY: 2, width: 3, height: 4 }

/** The first slide after some commands. */
function edit(file: Uint8Array, ...commands: readonly EditorCommand[]): string {
  // All commands go into one `applyAll`, so they make a single step and a refusal of one fails the
  // test at the next line.
  const session = createEditorSession(readPptx(file, { isEditable: true }))
  expect(session.applyAll(commands)).toMatchObject({ ok: true })
  return strFromU8(unzipSync(session.save())["ppt/slides/slide1.xml"]!)
}

it("begins new shapes as the theme has them, and fills in what it leaves open", () => {
  // Has more than a new shape may take over: an empty `xfrm`, a `blipFill`, an `extLst` and the
  // `dirty` mark are all missing from the XML expected below.
  const spDef = `<t:spDef><t:spPr><t:xfrm/><t:blipFill/><t:ln><t:noFill/></t:ln><t:extLst/></t:spPr><t:bodyPr anchor="t"/><t:lstStyle><t:defPPr algn="l"><t:defRPr sz="1600" dirty="0"><t:latin typeface="Arial"/></t:defRPr></t:defPPr></t:lstStyle></t:spDef>`
  const parts = unzipSync(writeDeck({ slides: [[]] }))
  // The theme's prefix is changed from `a` to `t`, in tags and in its declaration, while the slide
  // keeps `a`. Defaults copied without renaming would therefore fail the checks for `a:ln` and
  // `a:latin`.
  const theme = strFromU8(parts["ppt/theme/theme1.xml"]!)
    .replaceAll(/(<\/?|xmlns:)a(?=[:=])/g, "$1t")
    .replace("</t:theme>", `<t:objectDefaults>${spDef}</t:objectDefaults></t:theme>`)
  const file = zipSync({ ...parts, "ppt/theme/theme1.xml": strToU8(theme) })
  const slideHandle = { partPath: "ppt/slides/slide1.xml" }
  const slide = edit(
    file,
    { kind: "addShape", slideHandle, preset: "rightArrow", ...frame },
    { kind: "addTextBox", slideHandle, name: "A & B", text: "one\n<two>", ...frame }
  )
  const [arrow, box] = slide.match(/<p:sp>.*?<\/p:sp>/g)!
  expect(arrow).toContain(
    `<a:avLst/></a:prstGeom><a:ln><a:noFill/></a:ln></p:spPr><p:style><a:lnRef idx="2">`
  )
  expect(arrow).toContain(
    `<a:bodyPr anchor="t" rtlCol="0"/><a:lstStyle/><a:p><a:pPr algn="l"/><a:endParaRPr sz="1600"><a:latin typeface="Arial"/></a:endParaRPr></a:p>`
  )
  // Names and text have to come out escaped, and the line break in the text begins a new
  // paragraph.
  expect(box).toContain(`name="A &amp; B"/><p:cNvSpPr txBox="1"/>`)
  expect(box).toContain(`<a:p><a:r><a:rPr/><a:t>&lt;two&gt;</a:t></a:r></a:p></p:txBody>`)
})

/**
 * `x` is either a number or the name of a guide, such as `r`, that follows the shape's size by
 * itself.
 */
const path = (x: string) =>
  `<a:path><a:moveTo><a:pt x="0" y="0"/></a:moveTo><a:lnTo><a:pt x="${x}" y="9"/></a:lnTo></a:path>`

it("stretches a drawn outline with its shape, unless its formulas do so", () => {
  const geometry = `<a:custGeom><a:pathLst>${path("9")}${path("r")}</a:pathLst></a:custGeom>`
  const extent = `<a:off x="0" y="0"/><a:ext cx="90" cy="60"/>`
  const drawing = `<p:sp><p:nvSpPr><p:cNvPr id="2" name=""/><p:cNvSpPr/><p:nvPr/></p:nvSpPr><p:spPr><a:xfrm>${extent}</a:xfrm>${geometry}</p:spPr></p:sp>`
  const handle = { partPath: "ppt/slides/slide1.xml", nodeId: "2" }
  const file = writeDeck({ slides: [[drawing]] })
  const slide = edit(file, { kind: "setShapeTransform", handle, ...frame })
  // The path with plain numbers gets the extent from before the change, 90 by 60, and not the new
  // 3 by 4, so its points are scaled to the new frame. The one that uses `r` stays as it was.
  expect(slide).toContain(path("9").replace("<a:path>", `<a:path w="90" h="60">`) + path("r"))
})

const node = (kind: string, content: string) =>
  `<p:${kind}><p:cTn id="1">${content}</p:cTn></p:${kind}>`
const list = (content: string) => `<p:childTnLst>${content}</p:childTnLst>`
const target = (id: number) => `<p:tgtEl><p:spTgt spid="${id}"/></p:tgtEl>`
const deletion = (nodeId: string) =>
  ({ kind: "deleteShapes", handles: [{ partPath: "ppt/slides/slide1.xml", nodeId }] }) as const

it("takes away what moved a deleted shape, and what a click on it began", () => {
  const effect = (id: number) =>
    node("par", list(`<p:set><p:cBhvr><p:cTn id="2"/>${target(id)}</p:cBhvr></p:set>`))
  // Makes a sequence wait for a click on shape 2, although the effect it holds belongs to shape 3.
  const started = `<p:stCondLst><p:cond evt="onClick">${target(2)}</p:cond></p:stCondLst>`
  const main = (...effects: string[]) => node("seq", list(effects.join("")))
  const timing = (sequences: string, ...builds: number[]) =>
    `<p:timing><p:tnLst>${node("par", list(sequences))}</p:tnLst><p:bldLst>${builds.map((id) => `<p:bldP spid="${id}" grpId="0"/>`).join("")}</p:bldLst></p:timing>`
  const file = writeDeck({
    slides: [
      {
        shapes: [textBox("One", { id: 2 }), shape({ id: 3 })],
        more: timing(main(effect(2), effect(3)) + node("seq", started + list(effect(3))), 2, 3)
      }
    ]
  })
  // The second sequence goes as a whole: shape 3 is still there, but nothing could start it any
  // more. The main sequence keeps the effect of shape 3, and the build list its entry.
  expect(edit(file, deletion("2"))).toContain(timing(main(effect(3)), 3))
  // With no effect left, the empty timing element goes as well.
  expect(edit(file, deletion("2"), deletion("3"))).not.toContain("timing")
})
