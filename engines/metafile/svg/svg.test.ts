/*
 * Checks the SVG output as exact text, so the order of attributes, the numbering of ids and the
 * rounding of numbers all count. The table draws on a canvas of 100 by 50 and compares the markup
 * within the root. The tests after it look at the recorded image of a cropped picture, and at the
 * two writers that turn one small tree into component source or into elements.
 */
import { expect, it } from "vitest"
import { decodeDibToImageData } from "../codecs/decodeDib.ts"
import { join } from "../fixtures/pack.ts"
import { dib24 } from "../fixtures/writeEmf.ts"
import { SvgContext } from "./SvgContext.ts"
import type { SvgNode } from "./SvgNode.ts"
import { svgTreeToJsx } from "./svgTreeToJsx.ts"
import { svgTreeToReact } from "./svgTreeToReact.ts"
import { writeNode } from "./writeNode.ts"

/**
 * Takes off the root element, so that each case states only its definitions and shapes. The fixed
 * prefix makes ids such as `t-c0` predictable.
 */
async function markup(draw: (ctx: SvgContext) => void): Promise<string> {
  const ctx = new SvgContext(100, 50, { idPrefix: "t-" })
  draw(ctx)
  const parts: string[] = []
  writeNode(await ctx.toTree({ includeSize: false }), parts)
  return parts
    .join("")
    .replace(/^<svg[^>]*>/, "")
    .replace("</svg>", "")
}

it.each<{ when: string; draw: (ctx: SvgContext) => void; svg: string }>([
  {
    when: "what is clear is left out",
    draw: (ctx) => {
      // Two ways to paint nothing: a colour whose opacity is 0, and below it a gradient without
      // stops. Neither may leave a path or a definition.
      ctx.fillStyle = "rgba(0,0,0,0)"
      ctx.fillRect(0, 0, 9, 9)
      ctx.fillStyle = ctx.createLinearGradient(0, 0, 9, 0)
      ctx.fillRect(0, 0, 9, 9)
    },
    svg: ""
  },
  {
    when: "a pen under an uneven scale becomes an ellipse",
    draw: (ctx) => {
      // The axes scale by 2 and 1, so no single stroke width fits. The path therefore stays in
      // user space with its width of 3, and the transform goes on the element. The miter limit is
      // written because the canvas starts with 10 and SVG with 4.
      ctx.setTransform(2, 0, 0, 1, 0, 0)
      ctx.lineWidth = 3
      ctx.moveTo(1, 1)
      ctx.lineTo(5, 1)
      ctx.stroke()
    },
    svg: '<path d="M1 1L5 1" fill="none" stroke="#000000" stroke-width="3" stroke-miterlimit="10" transform="matrix(2 0 0 1 0 0)"/>'
  },
  {
    when: "a clip that comes back is defined once, and one without a path hides everything",
    draw: (ctx) => {
      // The two clips of side 5 share one id and even one group. With side 0 the path stays empty,
      // which must hide everything rather than count as no clip. Sides on the border of the canvas
      // are moved out by a pixel, to -1, while those at 5 stay.
      for (const side of [5, 5, 0]) {
        ctx.save()
        ctx.beginPath()
        if (side) ctx.rect(0, 0, side, side)
        ctx.clip()
        ctx.fillRect(0, 0, 9, 9)
        ctx.restore()
      }
    },
    svg:
      '<defs><clipPath id="t-c0"><path d="M-1 -1L5 -1L5 5L-1 5Z"/></clipPath><clipPath id="t-c1"><path d="M0 0"/></clipPath></defs>' +
      '<g clip-path="url(#t-c0)"><path d="M0 0L9 0L9 9L0 9Z" fill="#000000"/><path d="M0 0L9 0L9 9L0 9Z" fill="#000000"/></g>' +
      '<g clip-path="url(#t-c1)"><path d="M0 0L9 0L9 9L0 9Z" fill="#000000"/></g>'
  },
  {
    when: "clips that change nothing are left out, and others lie in each other",
    draw: (ctx) => {
      // The first `lineTo` after `beginPath` starts the path, so no `moveTo` is needed.
      const clipTo = (...corners: readonly number[]) => {
        ctx.beginPath()
        for (let i = 0; i < corners.length; i += 2) ctx.lineTo(corners[i]!, corners[i + 1]!)
        ctx.closePath()
        ctx.clip()
      }
      // This one covers the whole canvas, so the first fill has no group. The next two are
      // rectangles that meet in 9 to 40 across and 5 to 40 down; the first triangle lies within
      // that, so they add nothing. The second triangle is set three times and appears once.
      clipTo(0, 0, 200, 0, 200, 200, 0, 200)
      ctx.fillRect(0, 0, 9, 9)
      clipTo(5, 5, 40, 5, 40, 40, 5, 40)
      clipTo(9, 0, 90, 0, 90, 90, 9, 90)
      clipTo(10, 10, 20, 10, 20, 20)
      for (let i = 0; i < 3; i++) clipTo(10, 0, 30, 0, 10, 20)
      ctx.fillRect(0, 0, 9, 9)
    },
    svg:
      '<defs><clipPath id="t-c0"><path d="M10 10L20 10L20 20Z"/></clipPath><clipPath id="t-c1"><path d="M10 0L30 0L10 20Z"/></clipPath></defs>' +
      '<path d="M0 0L9 0L9 9L0 9Z" fill="#000000"/>' +
      '<g clip-path="url(#t-c0)"><g clip-path="url(#t-c1)"><path d="M0 0L9 0L9 9L0 9Z" fill="#000000"/></g></g>'
  },
  {
    when: "a tile that hides all below it leaves no gap to the one before",
    draw: (ctx) => {
      // The tiles meet at 50, and the fill of the second hides all below it. So the first is
      // widened by 4, to 54, under a new clip, and the second gets the style that has it put
      // together by itself.
      for (const left of [0, 50]) {
        ctx.save()
        ctx.beginPath()
        ctx.rect(left, 0, 50, 50)
        ctx.clip()
        ctx.fillRect(0, 0, 100, 50)
        ctx.restore()
      }
    },
    svg:
      '<defs><clipPath id="t-c0"><path d="M-1 -1L50 -1L50 51L-1 51Z"/></clipPath><clipPath id="t-c1"><path d="M50 -1L101 -1L101 51L50 51Z"/></clipPath>' +
      '<clipPath id="t-c2"><path d="M-1 -1L54 -1L54 51L-1 51Z"/></clipPath></defs>' +
      '<g clip-path="url(#t-c2)"><path d="M0 0L100 0L100 50L0 50Z" fill="#000000"/></g>' +
      '<g clip-path="url(#t-c1)" style="will-change:opacity"><path d="M0 0L100 0L100 50L0 50Z" fill="#000000"/></g>'
  },
  {
    when: "a hatch is made of shapes, which show at any size",
    draw: (ctx) => {
      const data = new Uint8Array(4 * 4 * 4).fill(255)
      // Pixels 4 to 7 are the second row, so the red bar runs from 1 to 2 down, over a white
      // square.
      for (let x = 0; x < 4; x++) data.set([255, 0, 0, 255], (4 + x) * 4)
      ctx.fillStyle = ctx.createPattern({ data, width: 4, height: 4 }, "repeat")!
      ctx.fillRect(0, 0, 9, 9)
    },
    svg:
      '<defs><pattern id="t-p0" patternUnits="userSpaceOnUse" width="4" height="4">' +
      '<path d="M0 0L4 0L4 4L0 4Z" fill="#ffffff"/><path d="M0 1L4 1L4 2L0 2Z" fill="#ff0000"/></pattern></defs>' +
      '<path d="M0 0L9 0L9 9L0 9Z" fill="url(#t-p0)"/>'
  },
  {
    when: "a line that is thin beside the picture keeps a pixel of the screen",
    draw: (ctx) => {
      // Below the limit of max(0.5, 100 / 800) = 0.5, and solid without dashes, so the line is
      // drawn twice: at its own width and as a hairline.
      ctx.lineWidth = 0.4
      ctx.moveTo(1, 1)
      ctx.lineTo(5, 1)
      ctx.stroke()
    },
    svg:
      '<path d="M1 1L5 1" fill="none" stroke="#000000" stroke-width="0.4" stroke-miterlimit="10"/>' +
      '<path d="M1 1L5 1" fill="none" stroke="#000000" vector-effect="non-scaling-stroke"/>'
  },
  {
    when: "a blend under a clip gets a group of its own",
    draw: (ctx) => {
      ctx.rect(0, 0, 5, 5)
      ctx.clip()
      // A clipped group is blended as a whole, and a mode on the path would only see what is
      // within the group. So the mode has to be on the group itself.
      ctx.globalCompositeOperation = "difference"
      ctx.fillRect(0, 0, 9, 9)
    },
    svg:
      '<defs><clipPath id="t-c0"><path d="M-1 -1L5 -1L5 5L-1 5Z"/></clipPath></defs>' +
      '<g clip-path="url(#t-c0)" style="mix-blend-mode:difference"><path d="M0 0L9 0L9 9L0 9Z" fill="#000000"/></g>'
  }
])("records drawings as SVG: $when", async ({ draw, svg }) => {
  expect(await markup(draw)).toBe(svg)
})

it("shows the part of a picture that was asked for, mirrored where its size is negative", async () => {
  const { bmi, bits } = dib24([
    [0xff0000, 0x00ff00],
    [0x0000ff, 0xffffff]
  ])
  const file = join([bmi, bits])
  const picture = decodeDibToImageData(new DataView(file.buffer), 0, bmi.length, bits.length)!
  const ctx = new SvgContext(100, 50)
  // Asks for the right column, whose top pixel is green. The scales are -10 / 1 and 20 / 2, so the
  // picture starts at 30 and runs left to 20.
  ctx.drawImage(picture, 1, 0, 1, 2, 30, 10, -10, 20)
  const { node, payload } = ctx.images[0]!
  expect([payload.width, payload.kind === "rgba" && [...payload.data.subarray(0, 4)]]).toEqual([
    1,
    [0, 255, 0, 255]
  ])
  expect(node.attrs["transform"]).toBe("matrix(-10 0 0 10 30 10)")
})

/**
 * Awkward on purpose: a width that is no number, a custom property, a declaration without a name,
 * and text with characters that mean something in JSX.
 */
const drawing: SvgNode = {
  tag: "svg",
  attrs: { viewBox: "0 0 9 9", width: Number.NaN, style: "isolation:isolate;--a: red;:x;" },
  children: [
    { tag: "g", attrs: {}, children: [{ tag: "path", attrs: { "stroke-width": 2, d: "M0 0" } }] },
    { tag: "text", attrs: { "font-family": "A&B" }, text: "{a} <b>" }
  ]
}

it("writes a drawing as the source of a component", () => {
  expect(svgTreeToJsx(drawing, { componentName: "Cloud" })).toBe(
    `import type { SVGProps } from 'react';

export function Cloud(props: SVGProps<SVGSVGElement>) {
	return (
		<svg viewBox="0 0 9 9" width={0} style={{ isolation: "isolate", "--a": "red" }} {...props}>
			<g>
				<path strokeWidth={2} d="M0 0" />
			</g>
			<text fontFamily={"A&B"}>{"{a} <b>"}</text>
		</svg>
	);
}

export default Cloud;
`
  )
  // A name that starts with a digit is no identifier, so the writer must throw rather than give
  // source that does not parse.
  expect(() => svgTreeToJsx(drawing, { componentName: "2Fast" })).toThrow(
    'svgTreeToJsx: componentName must be a PascalCase identifier, got "2Fast"'
  )
})

it("makes elements with keys in the order of the drawing; the caller's props win at the root", () => {
  const made = svgTreeToReact<string>(
    drawing,
    (tag, props, ...children) =>
      `${tag}${String(props["key"])}${JSON.stringify(props["viewBox"] ?? "")}(${children.join()})`,
    { viewBox: "own", key: 7 }
  )
  expect(made).toBe('svg0"own"(g1""(path2""()),text3""({a} <b>))')
})
