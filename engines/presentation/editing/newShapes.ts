/*
 * Writes new shapes and text boxes into a part as XML. Each starts from a definition, the theme's
 * or a usual one, which insertShape takes apart into fill and line, style, body properties and
 * list style. What the definition says of paragraphs and runs is copied onto each new paragraph.
 * The definition is altered on the way, so every call needs one that nobody else is using.
 */
import {
  type EditableElement,
  escapeAttribute,
  escapeText,
  type PartPath
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { insertDrawing } from "../writing/insertDrawing.ts"
import { presetGeometryXml } from "../writing/writeGeometry.ts"
import { changePart, nextDrawingShapeId } from "./changeDeck.ts"
import { readObjectDefaults } from "./objectDefaults.ts"

/** In whole EMU. */
export interface NewShapeFrame {
  /**
   * The numbers go into the XML as they are, and a fraction would be no valid coordinate there. An
   * inch has 914,400 EMU.
   */
  readonly offsetX: number
  readonly offsetY: number
  readonly width: number
  readonly height: number
}

/** Looks as the deck's theme wants new shapes. `preset` is the name of its geometry, such as "roundRect". */
export const addShape = (
  source: PptxSourceModel,
  partPath: PartPath,
  { preset, ...frame }: NewShapeFrame & { readonly preset: string }
): PptxSourceModel =>
  insertShape(source, partPath, {
    frame,
    preset,
    label: presetLabel(preset),
    definition: readObjectDefaults(source, partPath, "spDef", USUAL_SHAPE)
  })

export interface NewTextBox extends NewShapeFrame {
  /** Lines become paragraphs. */
  readonly text?: string
  /**
   * Without one, the box is called "TextBox" and a number.
   */
  readonly name?: string
}

/** Looks as the deck's theme wants new text boxes. */
export function addTextBox(
  source: PptxSourceModel,
  partPath: PartPath,
  { text, name, ...frame }: NewTextBox
): PptxSourceModel {
  const definition = readObjectDefaults(source, partPath, "txDef", USUAL_TEXT_BOX)
  // Somebody has drawn its width.
  definition.child("bodyPr")!.set("wrap", "square")
  return insertShape(source, partPath, {
    frame,
    preset: "rect",
    label: "TextBox",
    definition,
    isTextBox: true,
    ...(text !== undefined && { text }),
    ...(name !== undefined && { name })
  })
}

/** What shapes begin with where the theme says nothing. */
const USUAL_SHAPE = `<a:spDef><a:spPr/><a:bodyPr rtlCol="0" anchor="ctr"/><a:lstStyle><a:defPPr algn="ctr"/></a:lstStyle><a:style><a:lnRef idx="2"><a:schemeClr val="accent1"><a:shade val="50000"/></a:schemeClr></a:lnRef><a:fillRef idx="1"><a:schemeClr val="accent1"/></a:fillRef><a:effectRef idx="0"><a:schemeClr val="accent1"/></a:effectRef><a:fontRef idx="minor"><a:schemeClr val="lt1"/></a:fontRef></a:style></a:spDef>`
/**
 * No fill, and a height that follows the text. The bodyPr and lstStyle have to be there even when
 * they say little, because the code takes both for granted.
 */
const USUAL_TEXT_BOX = `<a:txDef><a:spPr><a:noFill/></a:spPr><a:bodyPr rtlCol="0"><a:spAutoFit/></a:bodyPr><a:lstStyle/></a:txDef>`

interface ShapeParts {
  readonly frame: NewShapeFrame
  readonly preset: string
  /** Begins the name of a shape that gets none. */
  readonly label: string
  readonly name?: string
  /**
   * Loses its defPPr when the shape is inserted, so it can't serve twice.
   */
  readonly definition: EditableElement
  readonly isTextBox?: true
  readonly text?: string
}

/**
 * Without text there is still one empty paragraph, as a text body must have at least one.
 */
function insertShape(
  source: PptxSourceModel,
  partPath: PartPath,
  { frame, preset, label, name, definition, isTextBox, text = "" }: ShapeParts
): PptxSourceModel {
  // Also numbers a shape without a name, less one: with id 5, a "rightArrow" is called "Right
  // Arrow 4".
  const id = nextDrawingShapeId(source.packageGraph, partPath)
  const { offsetX, offsetY, width, height } = frame
  // Has to stand first in the shape properties, ahead of the geometry and then of fill and line:
  // the schema fixes that order.
  const place = `<a:xfrm><a:off x="${offsetX}" y="${offsetY}"/><a:ext cx="${width}" cy="${height}"/></a:xfrm>`
  const style = contentOf(definition.child("style"))
  const styleList = definition.child("lstStyle")!
  const paragraph = styleList.child("defPPr")
  // Must happen before the list style is written out, or the paragraph defaults would land there
  // as well as on the paragraphs.
  paragraph?.remove()
  const xml = [
    `<p:sp><p:nvSpPr><p:cNvPr id="${id}" name="${escapeAttribute(name ?? `${label} ${Number(id) - 1}`)}"/>`,
    `<p:cNvSpPr${isTextBox ? ' txBox="1"' : ""}/><p:nvPr/></p:nvSpPr>`,
    `<p:spPr>${place}${presetGeometryXml({ preset })}${contentOf(definition.child("spPr"))}</p:spPr>`,
    style && `<p:style>${style}</p:style>`,
    `<p:txBody>${definition.child("bodyPr")!.toString()}${styleList.toString()}`,
    ...text.split("\n").map((line) => paragraphXml(line, paragraph)),
    "</p:txBody></p:sp>"
  ]
  return changePart(source, partPath, (root) => insertDrawing(root, xml.join("")))
}

/**
 * Leaves out the element's own tag, because what the definition holds in an "a:" element goes into
 * a "p:" one here.
 */
const contentOf = (element: EditableElement | undefined): string => element?.children.join("") ?? ""

/** What a theme says of paragraphs is for new ones to take over: no program looks it up later. */
function paragraphXml(text: string, look: EditableElement | undefined): string {
  // The defaults for runs become the properties of the run; all other children, such as bullets,
  // go into those of the paragraph.
  const runLook = look?.child("defRPr")
  const bullets = look?.elements.filter((child) => child !== runLook).join("") ?? ""
  // The sum is taken before the &&, so a pPr is written if there are attributes or children, and
  // none if both are missing. The usual shape has only algn="ctr" and gets a pPr without children.
  const paragraphLook = attributesOf(look) + bullets && tag("pPr", look, bullets)
  const run = (name: string) => tag(name, runLook, contentOf(runLook))
  // An empty line has no run to carry the look, so the mark at its end does. "a", an empty line
  // and "b" give three paragraphs, the middle one with just that mark.
  const content =
    text === "" ? run("endParaRPr") : `<a:r>${run("rPr")}<a:t>${escapeText(text)}</a:t></a:r>`
  return `<a:p>${paragraphLook}${content}</a:p>`
}

const tag = (name: string, look: EditableElement | undefined, content: string): string =>
  `<a:${name}${attributesOf(look)}${content === "" ? "/>" : `>${content}</a:${name}>`}`

/** Whether somebody has checked its spelling says nothing of another text. */
const OF_ONE_TEXT: ReadonlySet<string> = new Set(["dirty", "err", "smtClean"])

/**
 * Each attribute brings the space before it, so the result can directly follow a tag's name, and
 * no attributes give nothing at all.
 */
const attributesOf = (element: EditableElement | undefined): string =>
  (element?.attributeNames ?? [])
    .filter((name) => !OF_ONE_TEXT.has(name))
    .map((name) => ` ${name}="${escapeAttribute(element!.get(name)!)}"`)
    .join("")

/** "Right Arrow" for "rightArrow". */
const presetLabel = (preset: string): string =>
  preset
    .replace(/^./, (letter) => letter.toUpperCase())
    .replaceAll(/(?<=[a-z])(?=[A-Z\d])/g, " ")
    .replace(/\bRect\b/, "Rectangle")
