/*
 * Shows one sample of command output with decorations, named colours, palette colours and a
 * progress line.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoAnsiText } from "./SivoAnsiText.tsx"

const escape = "\u001B"
/**
 * The order is that of the codes: "red" at index 1 becomes 31 for the text and 41 for the
 * background.
 */
const colours = ["black", "red", "green", "yellow", "blue", "magenta", "cyan", "white"]
/**
 * The palette line ends without a reset, so the next begins with 0. In the last line only "100%"
 * remains, as each carriage return lets the following text replace the line.
 */
const output = [
  `${escape}[1mPacking 24 wheels${escape}[0m for ${escape}[4mSolheim Dairy${escape}[0m`,
  `  ${escape}[32m✓${escape}[0m cold room   ${escape}[2m4 °C${escape}[0m`,
  `  ${escape}[31m✗ brine is too warm: 11 °C${escape}[0m`,
  colours.map((name, index) => `${escape}[${30 + index}m${name}${escape}[0m`).join(" "),
  colours.map((name, index) => `${escape}[${40 + index}m ${name} ${escape}[0m`).join(""),
  [46, 118, 190, 226, 208, 196, 201].map((index) => `${escape}[38;5;${index}m■ ${index}`).join(" "),
  `${escape}[0;7m reversed ${escape}[0m`,
  `10%\r50%\r${escape}[32m100%${escape}[0m`
].join("\n")

function Output() {
  return <SivoAnsiText text={output} />
}

export default { title: "ANSI texts", examples: { Output } } satisfies GallerySection
