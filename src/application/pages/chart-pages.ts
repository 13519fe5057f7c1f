import '#/features/chart/charting-page/charting-page';
