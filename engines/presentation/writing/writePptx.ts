import { writePackage } from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"

/** The deck as a file: parts that nobody changed stay as they were packed. */
export const writePptx = ({ packageGraph }: PptxSourceModel): Uint8Array<ArrayBuffer> =>
  writePackage(packageGraph).bytes
