/*
 * Mounts six command parts with no `SivoCommand` around them and expects each to fail with a
 * message that names it.
 */
import { expect, it } from "vitest"
import { mount } from "../gallery/mount.tsx"
import { IconCheck } from "../icons/marks.tsx"
import {
  SivoCommandEmpty,
  SivoCommandGroup,
  SivoCommandItem,
  SivoCommandItemLeadIcon,
  SivoCommandItemTailIcon,
  SivoCommandList
} from "./SivoCommand.tsx"

// Each part is paired with its full message, so a message copied from another part fails here.
it.each([
  [<SivoCommandList key="" />, "SivoCommandList must be used within a Command"],
  [<SivoCommandEmpty key="" />, "SivoCommandEmpty must be used within a Command"],
  [<SivoCommandGroup key="" />, "SivoCommandGroup must be used within a Command"],
  [<SivoCommandItem key="" />, "SivoCommandItem must be used within a Command"],
  [
    <SivoCommandItemLeadIcon key="" icon={IconCheck} />,
    "SivoCommandItemLeadIcon must be used within a CommandItem"
  ],
  [
    <SivoCommandItemTailIcon key="" icon={IconCheck} />,
    "SivoCommandItemTailIcon must be used within a CommandItem"
  ]
])("%# has no place outside a command list", async (part, message) => {
  // `mount` has to reject with the render error; without the `await` the test could end before
  // that is checked.
  await expect(mount(part)).rejects.toThrow(message)
})
