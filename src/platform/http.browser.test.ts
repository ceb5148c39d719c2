/*
 * Uploads a file of 3 MB from a real browser, to check the progress reports and the errors for a
 * timeout and a failed connection.
 */
import { expect, it } from 'vitest'
import { keepFile } from './files'
import { upload } from './transfers'

const filePath = keepFile(new Blob(['x'.repeat(3_000_000)], { type: 'video/mp4' }), '现场.mp4')

/** The development server passes the upload on to the demo back end. That answers 401, since nobody is signed in. */
it('reports the progress of an upload until the answer arrives', async () => {
  const progress: number[] = []
  const answer = await upload({
    url: '/app/common/oss/upload',
    filePath,
    name: 'file',
    onProgress: (percent) => progress.push(percent),
  })
  // The refusal is in the body: the HTTP status is still 200, and the upload resolves.
  expect(answer).toMatchObject({ statusCode: 200, data: { code: 401 }, header: { 'content-type': 'application/json' } })
  expect(progress.at(-1)).toBe(100)
})

// One millisecond is too short for 3 MB. In the second row, the text must be exactly
// "upload:fail", without a reason.
it.each([
  { timeout: 1, url: '/app/common/oss/upload', errMsg: 'upload:fail timeout' },
  { timeout: 5000, url: 'http://localhost:1/', errMsg: 'upload:fail' },
])('rejects with "$errMsg"', async ({ timeout, url, errMsg }) => {
  const call = upload({ url, filePath, name: 'file', timeout, onProgress: () => {} })
  await expect(call).rejects.toMatchObject({ errMsg })
})
