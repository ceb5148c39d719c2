// Runs the tests, and meanwhile the type check and lint, since the tests leave a core idle. Prints the output of both
// checks at the end.
import { exec, spawn } from 'node:child_process'
import { once } from 'node:events'

const checks = ['types', 'lint'].map(
  (name) =>
    new Promise((resolve) => {
      exec(`npm run --silent ${name}`, { maxBuffer: Infinity }, (error, stdout, stderr) =>
        resolve({ hasFailed: Boolean(error), text: stdout + stderr }),
      )
    }),
)

const tests = spawn(process.execPath, ['node_modules/vitest/vitest.mjs', 'run', ...process.argv.slice(2)], {
  stdio: 'inherit',
})
const [status] = await once(tests, 'exit')
if (status !== 0) process.exitCode = 1

for (const { hasFailed, text } of await Promise.all(checks)) {
  process.stdout.write(text)
  if (hasFailed) process.exitCode = 1
}
