/*
 * Checks what is read from a packed plugin and on what grounds an archive is refused. zipPlugin
 * packs a small valid plugin, and each case replaces, adds or, with null, leaves out single files,
 * so that one thing at a time is wrong. Refusals are told apart by the problem in the details of
 * the error.
 */
import { expect, it } from "vitest"
import { MAX_PLUGIN_UPLOAD_BYTES } from "#shared/records/plugins/pluginUpload.ts"
import { aManifest, zipPlugin } from "./fixtures/zipPlugin.ts"
import { readPluginPackage } from "./readPluginPackage.ts"

it("reads the folder of a plugin, packed with all that a system adds to it", () => {
  const command = "Tell the tides.\n"
  // The files at the top are left out and packed again under letters, so the reader has to find
  // the folder by itself.
  const contents = zipPlugin({
    "plugin.json": null,
    "skills/mooring/SKILL.md": null,
    "letters/plugin.json": JSON.stringify(aManifest),
    "letters/skills/mooring/SKILL.md": "---\ndescription: Asks for a mooring\n---\n# Mooring\n",
    "letters/skills/mooring/boats.json": "x".repeat(300_000),
    "letters/commands/tide.md": command,
    "letters/connectors.json": '{ "register": { "url": "https://harbour.example" } }',
    "letters/.DS_Store": "",
    "__MACOSX/letters/skills/mooring/._SKILL.md": "attributes"
  })
  // Neither the large boats.json nor the files of the system show up, and the connector comes
  // before the command although it was packed after it.
  expect(readPluginPackage(contents)).toEqual({
    ...aManifest,
    components: [
      {
        kind: "skill",
        name: "mooring",
        description: "Asks for a mooring",
        markdown: "---\ndescription: Asks for a mooring\n---\n# Mooring\n"
      },
      { kind: "connector", name: "register", description: "", markdown: null },
      { kind: "command", name: "tide", description: "", markdown: command }
    ]
  })
})

/** Its directory says that the first file is small. */
function lieAboutSize(zip: Uint8Array<ArrayBuffer>): Uint8Array<ArrayBuffer> {
  // Counts from the start of the buffer, so the archive has to begin there.
  const view = new DataView(zip.buffer)
  // The closing record of a ZIP takes 22 bytes when it has no comment, and the offset of the
  // directory stands at 16 in it, which is 6 from the end.
  const directory = view.getUint32(zip.length - 6, true)
  // The unpacked size in the first entry; the packed data stays as it is.
  view.setUint32(directory + 24, 10, true)
  return zip
}

/**
 * Equal bytes pack to very little, so 60 MiB of them make a small upload.
 */
const zeros = (length: number): Uint8Array => new Uint8Array(length)

// The huge file is all zeros and no archive either, yet too_large is expected: the size has to be
// checked before the format.
it.each([
  { what: "no archive", zip: new TextEncoder().encode("# Mooring"), problem: "not_a_zip" },
  { what: "half an archive", zip: zipPlugin().slice(0, 100), problem: "damaged" },
  { what: "a huge file", zip: zeros(MAX_PLUGIN_UPLOAD_BYTES + 1), problem: "too_large" },
  {
    what: "little that unpacks to much",
    zip: zipPlugin({ "data.bin": zeros(60 * 1024 * 1024) }),
    problem: "contents_too_large"
  },
  {
    what: "a huge text that claims to be small",
    zip: lieAboutSize(zipPlugin({ "plugin.json": zeros(60 * 1024 * 1024) })),
    problem: "invalid_manifest"
  },
  {
    what: "a path that leaves the folder",
    zip: zipPlugin({ "skills/../../.bashrc": "" }),
    problem: "unsafe_path",
    culprit: "skills/../../.bashrc"
  },
  { what: "a path of the system", zip: zipPlugin({ "/etc/hosts": "" }), problem: "unsafe_path" },
  { what: "a path of Windows", zip: zipPlugin({ "C:\\hosts": "" }), problem: "unsafe_path" },
  {
    what: "thousands of files",
    zip: zipPlugin(Object.fromEntries(Array.from({ length: 1100 }, (_, at) => [`${at}.txt`, ""]))),
    problem: "too_many_files"
  },
  { what: "no manifest", zip: zipPlugin({ "plugin.json": null }), problem: "no_manifest" },
  {
    what: "a name that is a path",
    zip: zipPlugin({ "plugin.json": '{ "name": "../letters" }' }),
    problem: "invalid_manifest",
    culprit: "plugin.json, name"
  },
  {
    what: "a skill with a strange name",
    zip: zipPlugin({ "skills/<b>/SKILL.md": "" }),
    problem: "invalid_component_name",
    culprit: "<b>"
  },
  {
    what: "nothing of use",
    zip: zipPlugin({ "skills/mooring/SKILL.md": null }),
    problem: "no_components"
  }
])("refuses $what", ({ zip, problem, culprit }) => {
  // Cases without a culprit leave open whether the error names one.
  const refusal = { problem, ...(culprit !== undefined && { culprit }) }
  expect(() => readPluginPackage(zip)).toThrow(
    expect.objectContaining({ details: expect.objectContaining(refusal) as unknown }) as Error
  )
})
