/** From an element's own lengths to those of its slide. */
export function toSlideMatrix(node: SVGGraphicsElement): DOMMatrix {
  const [own, slide] = [node.getScreenCTM(), node.ownerSVGElement?.getScreenCTM()]
  return own && slide ? DOMMatrix.fromMatrix(slide.inverse().multiply(own)) : new DOMMatrix()
}
