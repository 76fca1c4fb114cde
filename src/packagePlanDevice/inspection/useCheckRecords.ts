import { usePagedList } from '@/behaviors/usePagedList'
import type { ResponseEnvelope } from '@/types/common'
import type { InspectionRecord } from '@/types/inspection'

/** Loads all records with one request and renders them page by page. */
export function useCheckRecords(loadRecords: () => Promise<ResponseEnvelope<InspectionRecord[]>>) {
  let records: InspectionRecord[] = []

  return usePagedList<InspectionRecord>({
    pageSize: 10,
    async fetch({ pageNo, pageSize }) {
      if (pageNo === 1)
        records = (await loadRecords()).data
      return { data: records.slice((pageNo - 1) * pageSize, pageNo * pageSize), count: records.length }
    },
  })
}
