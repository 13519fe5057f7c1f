import '#/features/scheduling/scheduler-page/scheduler-page';
