import { UserError } from '@/utils/userError'
import type { ChosenFile } from './media'

/** Identifies the result of the document chooser. The number is arbitrary. */
const requestCode = 4711
/** After each start, the framework deletes old folders whose name starts with "uniapp_temp". */
const folder = '_doc/uniapp_temp_documents'

export const isIphone = () => plus.os.name === 'iOS'

/** Resolves or rejects the latest promise of `chooseIphoneDocument`. The argument is null if copying has failed. */
export let finishIphoneChoice: (document: ChosenFile | null) => void

/** Resolves with the document that the user chooses in `DocumentInput`. Stays pending if the user cancels. */
export function chooseIphoneDocument() {
  return new Promise<ChosenFile[]>((resolve, reject) => {
    finishIphoneChoice = document => document ? resolve([document]) : reject(new UserError('无法选择文件，请重试'))
  })
}

/** Returns the Java object with its methods, which are only available once its class has been imported. */
function withMethods(object: any) {
  plus.android.importClass(object)
  return object
}

/** Opens Android's document chooser. Resolves with one document, or with an empty array if the user cancels. */
export function chooseAndroidDocument() {
  return new Promise<ReturnType<typeof copyDocument>[]>((resolve, reject) => {
    const Intent = plus.android.importClass('android.content.Intent') as any
    const intent = new Intent('android.intent.action.GET_CONTENT')
    intent.addCategory('android.intent.category.OPENABLE')
    intent.setType('*/*')
    const app = plus.android.runtimeMainActivity() as any
    app.onActivityResult = (returnedRequest: number, result: number, data: unknown) => {
      if (returnedRequest !== requestCode)
        return
      try {
        resolve(data ? [copyDocument(app, withMethods(data).getData())] : [])
      }
      catch (reason) {
        console.error(reason)
        reject(new UserError('文件读取失败'))
      }
    }
    app.startActivityForResult(intent, requestCode)
  })
}

/**
 * Copies the chosen document to a temporary file, and returns it with the document's name. The chooser only returns a
 * content URI, which the app can't use as a path.
 */
function copyDocument(app: any, uri: unknown) {
  const resolver = withMethods(app.getContentResolver())
  const cursor = withMethods(resolver.query(uri, null, null, null, null))
  cursor.moveToFirst()
  const name: string = cursor.getString(cursor.getColumnIndex('_display_name'))
  cursor.close()

  const url = `${folder}/${Date.now()}${/\.\w+$/.exec(name)?.[0] ?? ''}`
  const File = plus.android.importClass('java.io.File') as any
  const Output = plus.android.importClass('java.io.FileOutputStream') as any
  const Channels = plus.android.importClass('java.nio.channels.Channels') as any
  const getPath = (url: string) => plus.io.convertLocalFileSystemURL(url)
  new File(getPath(folder)).mkdirs()
  const input = withMethods(resolver.openInputStream(uri))
  const output = new Output(getPath(url))
  const [source, target] = [Channels.newChannel(input), withMethods(output.getChannel())]
  let size = 0
  let count: number
  // Copies one megabyte at a time, because Android 5 and 6 allocate a buffer of this size.
  do {
    count = target.transferFrom(source, size, 2 ** 20)
    // Java errors aren't thrown here, for example if the storage is full.
    if (typeof count !== 'number')
      throw new Error('The document was not copied completely')
    size += count
  } while (count)
  output.close()
  input.close()
  return { type: 'file' as const, url, size, name }
}
