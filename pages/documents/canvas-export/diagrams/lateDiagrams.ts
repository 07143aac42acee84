/** All that an export takes of the diagrams, loaded with the first one. */
export { renderMermaidToSvg } from "#engines/diagrams/index.ts"
