import type { RenderProblem } from "../messages.ts"

const SVG_NAMESPACE = "http://www.w3.org/2000/svg"

/** A drawing as a picture, in which nothing runs and nothing is loaded; or what is wrong with it. */
export function drawSvg(source: string): HTMLElement | RenderProblem {
  // Inside of a page it needs no namespace, as a file it does.
  const text = source.toWellFormed()
  const svg = /\sxmlns\s*=/.test(text)
    ? text
    : text.replace(/<svg\b/, `<svg xmlns="${SVG_NAMESPACE}"`)
  const problem = new DOMParser()
    .parseFromString(svg, "image/svg+xml")
    .querySelector("parsererror div")
  if (problem) {
    const [, line, message = ""] = /line (\d+)[^:]*:\s*(.*)/s.exec(problem.textContent) ?? []
    return { kind: "error", message: message.trim(), ...(line && { line: Number(line) }) }
  }
  const picture = document.createElement("div")
  picture.className = "picture"
  const image = picture.appendChild(new Image())
  image.alt = ""
  image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`
  return picture
}
