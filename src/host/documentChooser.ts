import { Explained } from '@/utils/explained'

const request = 4711
/** The framework empties folders of this name when the app starts. */
const folder = '_doc/uniapp_temp_documents'

/** Java objects have their methods once their class has been imported. */
function usable(object: any) {
  plus.android.importClass(object)
  return object
}

/** One document from Android's own chooser; nothing when the user leaves it. */
export function chooseAndroidDocument() {
  return new Promise<ReturnType<typeof copyDocument>[]>((resolve, reject) => {
    const Intent = plus.android.importClass('android.content.Intent') as any
    const intent = new Intent('android.intent.action.GET_CONTENT')
    intent.addCategory('android.intent.category.OPENABLE')
    intent.setType('*/*')
    const app = plus.android.runtimeMainActivity() as any
    app.onActivityResult = (answered: number, result: number, answer: unknown) => {
      if (answered !== request)
        return
      try {
        resolve(answer ? [copyDocument(app, usable(answer).getData())] : [])
      }
      catch (reason) {
        console.error(reason)
        reject(new Explained('文件读取失败'))
      }
    }
    app.startActivityForResult(intent, request)
  })
}

/** The chooser lends an address that only the system can read: the app needs a file of its own, and its name. */
function copyDocument(app: any, address: unknown) {
  const resolver = usable(app.getContentResolver())
  const row = usable(resolver.query(address, null, null, null, null))
  row.moveToFirst()
  const name: string = row.getString(row.getColumnIndex('_display_name'))
  row.close()

  const url = `${folder}/${Date.now()}${/\.\w+$/.exec(name)?.[0] ?? ''}`
  const File = plus.android.importClass('java.io.File') as any
  const Output = plus.android.importClass('java.io.FileOutputStream') as any
  const Channels = plus.android.importClass('java.nio.channels.Channels') as any
  const pathOf = (url: string) => plus.io.convertLocalFileSystemURL(url)
  new File(pathOf(folder)).mkdirs()
  const input = usable(resolver.openInputStream(address))
  const output = new Output(pathOf(url))
  const size: number = usable(output.getChannel()).transferFrom(Channels.newChannel(input), 0, 2 ** 31 - 1)
  output.close()
  input.close()
  return { type: 'file' as const, url, size, name }
}
