/*
 * Holds the emulated shell against a real bash. Each line of the list runs in both, on equal
 * copies of the same small folder, and then the resulting files and stdout have to agree; stderr
 * and the exit code aren't compared. A second group needs no real shell: its commands have to
 * complain and leave the layer without changes. The two readers at the end give both sides in the
 * same form, from path to content.
 */
import type { IFileSystem } from "just-bash"
import { spawnSync } from "node:child_process"
import { cpSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { expect, it, onTestFinished } from "vitest"
import { aLayer } from "../pending/fixtures/aLayer.ts"
import { createFolderShell } from "./createFolderShell.ts"
import { execUntilStopped } from "./execUntilStopped.ts"

/**
 * Mistakes in quoting or matching show up as a wrong file: `[a].txt` without quotes is a pattern
 * for `a.txt`, which doesn't exist, `a b.txt` falls into two words, and `.hidden` is left out by a
 * plain `*`.
 */
const FILES = {
  ".hidden/.file": "two\n",
  "[a].txt": "two\n",
  "a b.txt": "one\n",
  file: "one\ntwo two\n",
  foo: "foo\n",
  "old.c": "int main\n",
  "dir/one.txt": "1\n",
  "dir/sub/two.html": "<b>\n",
  "test/keep": "k"
}
/** Neither is UTF-8, and both have to keep every byte. */
const OTHER_BYTES = {
  "latin.txt": Buffer.from("caf\u00e9 one\n", "latin1"),
  picture: Buffer.from([0x89, 0x50, 0, 0xff, 0xfe, 10, 13, 0xc8, 10, 130])
}

/**
 * If `find` can't be started, `spawnSync` doesn't throw but gives a status of null, so the
 * comparison is skipped there as well.
 */
const hasRealShell = process.platform === "linux" && spawnSync("find", ["--version"]).status === 0

/** What an emulator easily does to more files than a real shell, or to others. */
const LINES = `
rm -rf "$empty" file
rm -rf "$empty"/.
rm -rf . dir/.. dir/. ./ file
rm -f file/ nofile foo
rm -rf ./*/
rm -rf z*/ file
for d in */; do rm -r "\${d%/}"; done
rm $(ls *.txt)
rmdir . dir
grep -r two | sort
grep -rln two . dir/ | sort
grep -r --include='.f*' two ./ | sort
grep -r --exclude-dir=.hidden -e two | sort
grep two '[a].txt' a*
grep -n -e one -e foo file foo
grep -c two -- .hidden/.file
grep -rl two | xargs -d '\\n' rm
echo {1..10001} {00020000..-5..7} | md5sum
echo é > 'Ünï.txt'; ls | while read -r n; do mv "$n" "neu $n"; done
echo é > 'Ünï.txt'; mapfile -t all < <(ls *.txt); rm "\${all[@]}"
echo 'a ü b' > é; IFS=' ' read -ra words < é; mkdir "\${words[@]}"
echo é > ü; IFS= read -rd '' all < ü; echo "[$all]" > file; while read -r; do touch "$REPLY"; done < ü
set -e; read -r none < /dev/null; rm file
mv . x
mv "" x
mv file nodir/
mv file nodir/x && rm foo
mv dir file
mv dir/sub/ test
mv file dir/one.txt foo test
mkdir test/dir; mv dir test
mkdir -p test/dir/x; mv dir test
cp file nodir/
cp -r dir file
cp -r dir/sub/ test/
cp -r dir/. test
cp -r dir test; cp -r dir test
cp -n file foo
echo x > nodir/y; rm file
echo x > nodir/y && rm file
rm file > nodir/y
echo x > dir/
echo x > *.c
set -C; echo x > file
exec rm file; rm foo
cd nodir && rm file
set -e; false; rm file
find . -delete
find "" -delete
find . -name '*.txt' -prune -o -type f -delete
find . -type f -exec grep -q one {} \\; -delete
find . -type f -exec cp {} nodir/ \\; -exec rm {} \\;
find . ! -newer nofile -delete
find . -mtime +0 -delete
find . -size -1k -delete
find . -size 1 -type f -delete
find . -regex 'file' -delete
find . -regex '.*/\\(file\\|foo\\)' -delete
find . -name '[a-f]*' -type f -delete
find . -mindepth 1 -maxdepth 1 -exec rm -rf {} +
find . -type f -name '*.txt' | xargs rm
find . -type f -name '*.txt' | xargs -I {} mv {} {}.old
find . -type f | tr '\\n' '\\0' | xargs -0 rm
echo '"a b.txt"' | xargs rm
printf 'a0b\\n' | tr -d '\\000' > out
sed -i s/one/1/ *.txt file picture
sed -i.old s/one/1/ file
sed s/one/1/ latin.txt | sed s/a/b/ > out
for f in latin.txt picture; do cat $f; done > out
(cat picture) | tee out > out2
base64 picture | base64 -d > out
printf 'a:b\\nnone\\n' | cut -d: -f2 > out
touch -r nofile new
touch nodir/x new
tar cf - dir | tar xf - -C nodir && rm file
trap 'rm foo' EXIT; exit 3
clean() { rm "$1"; }; f=foo; trap 'clean $f' EXIT
sh -c 'for f; do rm "$f"; done' _ 'a b.txt' foo
awk -v OFS=, '{$1=$1} 1' file > out
awk '{$1=$1} 1' OFS=- file > out
awk 'length > 3' file > out
awk '{print > $1 ".out"; n++} END {print n / 2}' file
awk 'NR==FNR {seen[$1]; next} $1 in seen' file test/keep 'a b.txt'
sed -i '1i\\new' file
sed -i 's/\\<t/T/' file
grep '\\<tw' file
printf '2M a\\n10K b\\n900 c\\n' | sort -h
echo é > ü; cat nofile ü 2>/dev/null > out; rm ü
paste -d'\\t' file foo > out
echo 'Käse 1.txt' | sed 's/\\W/_/g; s/[[:alpha:]]$/X/'
echo '[x]é' | grep -o '\\[\\w\\]\\w'
ls | awk -F. '{print $2}'
awk 'BEGIN {FS = OFS = "."} {$2 = "x"} 1' file > out
head -n -1 file > out; cat file | head -n -3
mv -i file foo < /dev/null
year=$(date -r foo +%Y); mkdir "$year"; mv foo "$year"/; mv "$year" old
`
  .trim()
  .split("\n")

// The list is a template string, so `\\n` in it reaches both shells as `\n`, and an escaped `${`
// as a plain one. Each line is a test with files of its own, as most of them delete or move
// something.
it.skipIf(!hasRealShell).each(LINES)("does what a real shell does: %s", async (line) => {
  const { files, root } = aLayer(FILES)
  // Has to come before the copy below, so that both sides start with these bytes too.
  for (const [name, bytes] of Object.entries(OTHER_BYTES)) writeFileSync(join(root, name), bytes)
  // Beside the root and not in it, or the copy would turn up among the files that are compared.
  const twin = `${root}.twin`
  cpSync(root, twin, { recursive: true })
  onTestFinished(() => rmSync(twin, { recursive: true }))
  // The environment is replaced, not extended: `$empty` in the list has to be unset, and `LC_ALL`
  // fixes how names are sorted and that `é` is one character.
  const real = spawnSync("bash", ["-c", line], {
    cwd: twin,
    encoding: "utf8",
    env: { PATH: process.env["PATH"], HOME: "/", LC_ALL: "C.UTF-8" }
  })

  const shell = createFolderShell(files, "/local-mount")
  // A line that hangs in the emulator is stopped after ten seconds, and comes back as a result to
  // compare.
  const ours = await execUntilStopped({ shell, command: line, signal: AbortSignal.timeout(10_000) })
  // The layer is read through its own file system, so that changes it only holds are seen, and the
  // twin straight from the disk.
  expect(await readLayer(files)).toEqual(readDisk(twin))
  expect(ours).toMatchObject({ stdout: real.stdout })
})

// Real shells can do some of these. What is asked here is that the emulated one says so when it
// can't, and doesn't do half of it: `find . -delete -prune` must not have deleted anything by
// then.
it.each([
  "ln -s file link",
  "ln -f file foo",
  "sed 's/one/1/w out' file",
  String.raw`sed -i 's/one/\U&/' file`,
  "awk -v RS= 1 file",
  "find . -user me -delete",
  "find . -delete -prune",
  "rm -i file",
  "dd if=/dev/null of=file"
])("says that it can't, and changes nothing: %s", async (command) => {
  const { files, changes } = aLayer(FILES)
  const shell = createFolderShell(files, "/local-mount")
  const result = await execUntilStopped({ shell, command, signal: new AbortController().signal })
  // Any message will do, as the wording is left open.
  expect(result).toMatchObject({ stderr: expect.stringMatching(/./), exitCode: expect.any(Number) })
  expect(changes()).toEqual([])
})

/** Each file byte by byte. */
function readDisk(root: string): Record<string, string> {
  // Gives folders as well as files, with paths relative to the root, hidden ones included.
  const paths = readdirSync(root, { recursive: true, encoding: "utf8" })
  return Object.fromEntries(
    paths.map((path) => {
      const isFolder = statSync(join(root, path)).isDirectory()
      // Latin-1 turns each byte into one character of its own. As UTF-8, different invalid bytes
      // would become the same replacement character, and a damaged `picture` could pass for equal.
      return [path, isFolder ? "folder" : readFileSync(join(root, path), "latin1")]
    })
  )
}

/**
 * Builds the same record as `readDisk`: with the empty folder at the start, `join` gives paths
 * such as `dir/sub/two.html`, without the mount path.
 */
async function readLayer(files: IFileSystem, folder = ""): Promise<Record<string, string>> {
  const found: Record<string, string> = {}
  for (const name of await files.readdir(join("/local-mount", folder))) {
    const path = join(folder, name)
    const { isDirectory } = await files.stat(join("/local-mount", path))
    // The folder gets an entry of its own, so an empty one that only one side has left behind
    // counts as a difference.
    if (isDirectory) Object.assign(found, { [path]: "folder" }, await readLayer(files, path))
    else found[path] = await files.readFile(join("/local-mount", path), "latin1")
  }
  return found
}
