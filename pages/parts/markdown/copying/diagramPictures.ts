import { NON_COPYABLE_ATTRIBUTE_NAME } from "./nonCopyable.ts"

const FRAME = ".markdown-fenced-code-root"
const DIAGRAM = `${FRAME} [data-isolated-svg-host]`
/** Fine enough for paper. */
const SCALE = 2

export interface DiagramPicture {
  readonly src: string
  readonly width: number
  readonly height: number
}

/** The diagrams of a message as PNGs: few programs paste an SVG. */
export function drawDiagramPictures(shown: Element): Promise<readonly DiagramPicture[]> {
  const diagrams = [...shown.querySelectorAll(DIAGRAM)].filter(
    (diagram) => !diagram.closest(`[${NON_COPYABLE_ATTRIBUTE_NAME}]`)
  )
  return Promise.all(diagrams.map((diagram) => draw(diagram.shadowRoot!.querySelector("svg")!)))
}

/** `copy` is one of the element that they were drawn from. */
export function insertDiagramPictures(copy: Element, pictures: readonly DiagramPicture[]): void {
  copy.querySelectorAll(DIAGRAM).forEach((diagram, index) => {
    const picture = pictures[index]
    if (!picture) return
    const image = Object.assign(copy.ownerDocument.createElement("img"), picture)
    diagram.closest(FRAME)?.replaceWith(image)
  })
}

async function draw(svg: SVGSVGElement): Promise<DiagramPicture> {
  const { width, height } = svg.viewBox.baseVal
  const image = new Image()
  // Outside the page it has the colours of paper.
  const source = new XMLSerializer().serializeToString(svg)
  image.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(source)}`
  await image.decode()
  const canvas = Object.assign(document.createElement("canvas"), {
    width: SCALE * width,
    height: SCALE * height
  })
  canvas.getContext("2d")?.drawImage(image, 0, 0, canvas.width, canvas.height)
  return { src: canvas.toDataURL("image/png"), width, height }
}
