/** Finds the functions in `src/services` that change something on the server. */
import { readdirSync, readFileSync } from 'node:fs'
import ts from 'typescript'

/** Names of the functions in `src/services` whose requests aren't GETs, such as "songService.delete". */
export function findChanges(): string[] {
  // The slash at the end matters: without it, `new URL(file, folder)` would put the file in place
  // of 'services'.
  const folder = new URL('../../src/services/', import.meta.url)
  const files = readdirSync(folder, { recursive: true }) as string[]
  return files
    .filter((file) => /(?<!\.test)\.ts$/.test(file) && !file.startsWith('base/'))
    .flatMap((file) => changesIn(readFileSync(new URL(file, folder), 'utf8')))
}

/**
 * Splits a file into named parts, one for each function, variable or entry of an object, and
 * starts with those that send a change themselves. An unexported helper passes this on to the
 * parts that use it, and these in turn to theirs if they are unexported too; at the end just the
 * exported names remain.
 */
function changesIn(text: string): string[] {
  const source = ts.createSourceFile('', text, ts.ScriptTarget.Latest, true)
  const parts = source.statements.flatMap((statement) => {
    const isExported = /^export\b/.test(statement.getText())
    const part = (name: string | undefined, node: ts.Node) => ({
      name: name!,
      text: node.getText(),
      isExported,
    })
    if (ts.isFunctionDeclaration(statement)) return part(statement.name?.text, statement)
    if (!ts.isVariableStatement(statement)) return []
    return statement.declarationList.declarations.flatMap((one) => {
      const name = one.name.getText()
      if (!one.initializer || !ts.isObjectLiteralExpression(one.initializer)) return part(name, one)
      return one.initializer.properties.map((entry) =>
        part(`${name}.${entry.name?.getText()}`, entry),
      )
    })
  })
  const found = new Set(
    parts.filter((part) => /\bapiClient\s*\.(post|put|patch|delete)\b/.test(part.text)),
  )
  // A set also visits what is added meanwhile.
  for (const { name, isExported } of found) {
    // For a helper `send`, `send(x)` counts as a use, but `api.send(x)` and the key in `send: 1`
    // don't.
    const uses = new RegExp(`(?<![.\\w])${name}\\b(?!:)`)
    if (!isExported) for (const part of parts) if (uses.test(part.text)) found.add(part)
  }
  return [...found].filter(({ isExported }) => isExported).map(({ name }) => name)
}
