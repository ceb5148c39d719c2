import { reactive, ref, shallowRef, watch } from 'vue'
import type { cancelAppointment, WarehouseAppointment } from '@/api/warehouse-appointments'
import { ifRefused, orRenew } from '@/core/action/use-action'
import type { Errand } from '@/core/request/errand'
import type { PagedList } from '@/core/data/use-paged-list'

/** Until the warehouse has answered, either side can give it up. */
export function isUnanswered({ status }: WarehouseAppointment): boolean {
  return Number(status) === 1
}

/** For the `reason-sheet` in which one of them is given up. It closes when the other side has settled it meanwhile. */
export function useRefusal(appointments: PagedList<WarehouseAppointment>, refuse: typeof cancelAppointment) {
  const subject = shallowRef<WarehouseAppointment>()
  const shown = ref(false)
  const isRefused = ref(false)

  function open(appointment: WarehouseAppointment) {
    subject.value = appointment
    isRefused.value = false
    shown.value = true
  }

  watch(
    () => {
      const row = appointments.rows.find(({ appointmentId }) => appointmentId === subject.value?.appointmentId)
      return row ? isUnanswered(row) : !isRefused.value // newer ones may only have pushed it to the next page
    },
    (isOpen) => (shown.value &&= isOpen),
  )

  function send(reason: string, errand: Errand) {
    const answer = refuse(subject.value!.appointmentId, reason, errand)
    void ifRefused(answer, () => (isRefused.value = true))
    return orRenew(answer, appointments.refresh)
  }

  return reactive({ subject, shown, open, send })
}
